#pragma once

#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>

class Type;
struct ClassAccess;

// Lets data fill the named fields of a class and call the named methods; what isn't named, data can't reach.
// Stands at the end of the class; REGISTER(Class) in its .cpp builds the run-time table (engine/core/register.h).
//
//     DESCRIBE(ItemGenerator, (PlayableEntity), (productionTime, progress, InstantlyGetItem))
//
// An overloaded method is listed with its signature: (void(Emotion)) PlayEmote. A base that isn't described itself,
// such as a class template, is left out: name the described class above it instead.
#define DESCRIBE(CLASS, BASES, MEMBERS)                  \
    friend struct ::ClassAccess;                         \
    friend const ::Type& DescribedType(const CLASS*);    \
    BOOST_DESCRIBE_CLASS(CLASS, BASES, MEMBERS, (), ())

// The names of an enumeration's values, after its definition: DESCRIBE_ENUM(GuestRoomType, Colorless, Blue, ...).
// Inside a class: DESCRIBE_NESTED_ENUM(State, ...).
#define DESCRIBE_ENUM BOOST_DESCRIBE_ENUM
#define DESCRIBE_NESTED_ENUM BOOST_DESCRIBE_NESTED_ENUM

// The run-time table of a described class.
template <class T>
const Type& TypeOf() {
    return DescribedType(static_cast<const T*>(nullptr));
}
