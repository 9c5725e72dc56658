namespace Kelvo.LocalServices;

/// <summary>Tells the program who is signed in, and carries that sign-in on to the game back-end and to the browser.</summary>
internal sealed class AccountService(Records records)
{
    public void Map(ApiRoutes api)
    {
        api.Get("/api/account", call => call.Replies.Account(call.Account));
        api.Send("POST", "/api/account/orvane_privacy_policy_agreement_accept", Scopes.Default, AcceptPolicy);
        api.Send("POST", "/api/playfab/user", Scopes.Default, BackendUser);
        api.Send("POST", "/api/browser_tickets", Scopes.Studio, IssueTicket);
    }

    private AccountReply AcceptPolicy(ApiCall call, Form form) =>
        call.Replies.Account(records.Accounts.AcceptPolicy(call.Account));

    /// <summary>The id is all that the back-end asks for, so it must not follow from the account's name alone.</summary>
    private BackendUserReply BackendUser(ApiCall call, Form form) => new(records.Key.Sign("back-end user", call.Account.Id));

    private TicketReply IssueTicket(ApiCall call, Form form) =>
        new(records.Secrets.Issue(SecretKind.Ticket, new Grant { HolderId = call.Account.Id }));

    private sealed record BackendUserReply(string CustomId);

    private sealed record TicketReply(string Ticket);
}
