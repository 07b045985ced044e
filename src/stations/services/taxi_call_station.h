#pragma once

#include "stations/services/onsite_service.h"

class ClipPlayer;

// Calls a taxi for the first guest in its line, who stays there until it goes to the taxi.
class TaxiCallStation : public OnsiteService {
public:
    Ref<ClipPlayer> _animator;  // has the clips Taxomat_1 to Taxomat_3, for the levels
    Callbacks<> onTaxiCalled;

protected:
    bool OnStartLogic(Employee* servant) override;
    void OnEndLogic(TaskStatus status) override;

    DESCRIBE(TaxiCallStation, (OnsiteService), (_animator, onTaxiCalled))
};
