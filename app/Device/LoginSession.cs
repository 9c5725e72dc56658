using Kelvo.Desktop;
using Kelvo.Engine.Hosting;

namespace Kelvo;

/// <summary>Lets the browser know the user on the pages of our own services, by a ticket that is good once.</summary>
public static class LoginSession
{
    private static TicketRequest? requestTicket;

    static LoginSession() => FrameLoop.Ended.AddListener(() =>
    {
        Services = null;
        requestTicket = null;
    });

    /// <summary>Asks the services for a ticket, and answers once: with null if there is none to be had.</summary>
    public delegate void TicketRequest(Action<string?> onTicket);

    public static ServicesConnection? Services { get; private set; }

    public static void Use(ServicesConnection services, TicketRequest request)
    {
        Services = services;
        requestTicket = request;
    }

    /// <summary>Answers with the page as it is when it may have no ticket, or none can be had.</summary>
    internal static void AddTicket(Uri page, Action<Uri> onReady)
    {
        if (requestTicket is null || Services?.TakesTicket(page) != true)
            onReady(page);
        else
            requestTicket(ticket => onReady(ticket is null ? page : AndroidPlugin.WithField(page, "ticket", ticket)));
    }
}
