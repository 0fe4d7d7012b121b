namespace Quorvane.Vorn;

/// <summary>A token that the server was told to accept: for tests and local play.</summary>
public sealed record TokenCredentials(string Token) : Credentials;
