namespace Quorvane.Vorn;

public sealed record FacebookCredentials(string Token) : Credentials;
