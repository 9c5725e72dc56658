namespace Kelvo.Sheets;

/// <summary>The sign-in page that the service client wants opened. At most one of the callbacks runs, once.</summary>
/// <param name="OnRedirect">Gets the redirect address with code and state.</param>
public sealed record SignInRequest(string AuthorizeUrl, Action<string> OnRedirect, Action OnCancel);
