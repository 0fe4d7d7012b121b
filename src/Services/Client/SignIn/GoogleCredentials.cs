namespace Quorvane.Vorn;

public sealed record GoogleCredentials : Credentials
{
    /// <exception cref="ArgumentNullException">The code is null or empty.</exception>
    public GoogleCredentials(string authCode)
    {
        if (string.IsNullOrEmpty(authCode))
            throw new ArgumentNullException(nameof(authCode));
        AuthCode = authCode;
    }

    public string AuthCode { get; }
}
