/*
 * Checks that a push token from the device is sent to the backend, and that a failure to do so is
 * only logged. The first test runs on a bare host with the backend disconnected, the second in a
 * signed-in program whose database it reads. The calls end later than `SendPushToken`, so both
 * step the host until a result shows.
 */
using Dapper;
using Kelvo.Backend;
using Kelvo.Desktop;
using Kelvo.Engine.Hosting;
using Kelvo.PushNotification;
using Microsoft.Data.Sqlite;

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
        // The null token before this must start nothing: the two errors expected below belong to
        // this token's two calls.
        new Thread(() => device.SendPushToken("token")).Start();
        host.StepUntil(() => host.Errors.Count >= 2);

        Assert.Equal([LogLevel.Error, LogLevel.Error], host.Errors.Select(entry => entry.Level));
    }

    [Fact]
    public void After_a_login_the_latest_token_is_registered_for_that_player()
    {
        using var program = new RunningProgram();
        program.SignIn();
        program.Device.SendPushToken("token");

        var file = Path.Combine(program.DataFolder, "records", "records.db");
        using var records = new SqliteConnection($"Data Source={file};Mode=ReadOnly;Pooling=false");
        // Stops at an error too, so that a failed registration shows in the assertion instead of
        // using up the wait.
        program.Host.StepUntil(() => program.Errors.Count > 0 || Registered() is not null);
        Assert.Equal(program.Model.SelectedUser!.backendId, Registered());

        program.Device.SendPushToken("newer");
        // `QuerySingle` throws unless there is exactly one row, so the newer token has to replace
        // the older one.
        program.Host.StepUntil(() => records.QuerySingle<string>("SELECT DeviceToken FROM PushRegistrations") == "newer");

        string? Registered() => records.QuerySingleOrDefault<string>(
            "SELECT Id FROM Players JOIN PushRegistrations ON PlayerId = Id WHERE IgnoresPush = 1");
    }
}
