using Kelvo.Backend;
using Kelvo.Desktop;
using Kelvo.Engine.Hosting;
using Kelvo.PushNotification;

namespace Kelvo.Tests;

public sealed class PushTests
{
    [Fact]
    public void A_token_from_a_worker_thread_starts_both_calls_and_their_failures_are_only_logged()
    {
        using var host = new TestHost();
        var device = RecordingDevice.Install();
        BackendClient.Disconnect();
        PushNotificationRegister.RegisterPushNotification();
        device.SendPushToken(null);
        new Thread(() => device.SendPushToken("token")).Start();
        host.StepUntil(() => host.Errors.Count >= 2);

        Assert.Equal([LogLevel.Error, LogLevel.Error], host.Errors.Select(entry => entry.Level));
    }
}
