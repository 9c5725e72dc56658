using Microsoft.AspNetCore.Http;

namespace Kelvo.Tests;

/// <summary>Services that fall ill at random and get well again.</summary>
internal sealed class RestlessServices
{
    private const string RoomPath = "/api/rooms";

    private readonly RunningProgram app;
    private readonly Random random;
    private readonly Uri address;
    private TaskCompletionSource recovery = new();
    private volatile Illness illness;
    private int lateAnswers;
    private volatile HttpContext? room;

    public RestlessServices(RunningProgram app, Random random)
    {
        this.app = app;
        this.random = random;
        address = app.Services.Address;
        Watch();
    }

    private enum Illness
    {
        None,
        Refusing,
        Cutting,
        Slow,
        Late,
        Outdated,
        Closed,
        Dead,
    }

    /// <summary>Whether an error may be theirs: some answers come after they are well again.</summary>
    public bool HaveFailed { get; private set; }

    /// <summary>To be called when they are well and all that was asked of them has been answered.</summary>
    public void Forget() => HaveFailed = false;

    /// <summary>Refuses the next entry to a room.</summary>
    public void RefuseRoom()
    {
        HaveFailed = true;
        app.Services.Faults.Answer(RoomPath, 503);
    }

    /// <summary>Holds all answers back until they recover.</summary>
    public void SlowDown()
    {
        HaveFailed = true;
        Recover();
        illness = Illness.Slow;
    }

    /// <summary>Breaks the connection to the room that was entered last.</summary>
    public void CloseRoom()
    {
        HaveFailed = true;
        try
        {
            room?.Abort();
        }
        catch (ObjectDisposedException)
        {
            // It has been left.
        }
    }

    /// <summary>Changes how they are now and then, and tells what has happened.</summary>
    public string? Change()
    {
        if (illness != Illness.None)
            return random.Next(5) == 0 ? Recover() : null;

        if (random.Next(15) > 0)
            return null;

        HaveFailed = true;
        illness = (Illness)random.Next(1, 8);
        if (illness == Illness.Outdated)
            app.Services.TitleData["UpdateRequired"] = "99.0.0";
        else if (illness == Illness.Closed)
            app.Services.TitleData["MaintenanceMode"] = "Share,MultiPlay";
        else if (illness == Illness.Dead)
            app.Services.Dispose();
        else if (illness == Illness.Cutting)
            CloseRoom();

        return $"(the services are {illness})";
    }

    public string? Recover()
    {
        if (illness == Illness.None)
            return null;

        var wasDead = illness == Illness.Dead;
        illness = Illness.None;
        Interlocked.Exchange(ref recovery, new()).SetResult();
        if (wasDead)
        {
            app.ReviveServices(address);
            Watch();
        }

        app.Services.TitleData["UpdateRequired"] = "0.0.0";
        app.Services.TitleData["MaintenanceMode"] = "";
        return "(the services are well)";
    }

    /// <summary>Plans for each request, as it comes, what the present illness makes of it.</summary>
    private void Watch()
    {
        var faults = app.Services.Faults;
        faults.Requested += request =>
        {
            var path = request.Path.Value!;
            if (path == RoomPath)
                room = request.HttpContext;

            if (illness == Illness.Refusing)
                faults.Answer(path, 503);
            else if (illness == Illness.Cutting)
                faults.Cut(path);
            else if (illness == Illness.Slow)
                faults.Hold(path, recovery.Task);
            else if (illness == Illness.Late)
                faults.Hold(path, Task.Delay(TimeSpan.FromSeconds(3 - Interlocked.Increment(ref lateAnswers) % 4)));
        };
    }
}
