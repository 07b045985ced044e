#include <gtest/gtest.h>
#include <unistd.h>

#include <csignal>
#include <cstring>

namespace {

constexpr unsigned LongestTest = 600;  // seconds, with all checks and on a busy machine

char running[256] = "no test";

void Say(const char* text) {
    if (write(STDERR_FILENO, text, std::strlen(text)) < 0) std::_Exit(1);
}

// A test that crashes or hangs takes its process with it. It says its name first.
void Die(int signal) {
    Say("\n[  DIED  ] ");
    Say(running);
    Say(signal == SIGALRM ? " takes too long\n" : " ended the program\n");
    std::signal(signal, SIG_DFL);
    std::raise(signal);
}

class Watch : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo& test) override {
        std::snprintf(running, sizeof running, "%s.%s", test.test_suite_name(), test.name());
        alarm(LongestTest);
    }
    void OnTestEnd(const testing::TestInfo&) override { alarm(0); }
};

}  // namespace

int main(int count, char** arguments) {
    testing::InitGoogleTest(&count, arguments);
    testing::UnitTest& tests = *testing::UnitTest::GetInstance();
    tests.listeners().Append(new Watch);
    for (const int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGABRT, SIGALRM}) std::signal(signal, Die);
    const int result = RUN_ALL_TESTS();
    std::printf("%d passed, %d failed\n", tests.successful_test_count(), tests.failed_test_count());
    return result;
}
