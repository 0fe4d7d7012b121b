using Quorvane.Zandrove.Websocket;

namespace Quorvane.Backend.Web;

/// <summary>Reads what a request must have.</summary>
static class Arguments
{
    /// <exception cref="RefusedException">There is no text under the key.</exception>
    public static string Text(this FoxieMessage request, string key) => request.FindText(key) ?? throw new RefusedException(Refusal.Invalid);

    /// <exception cref="RefusedException">There is no whole number under the key.</exception>
    public static int Number(this FoxieMessage request, string key) => request.FindNumber(key) ?? throw new RefusedException(Refusal.Invalid);

    /// <returns>Whole hundredths.</returns>
    /// <exception cref="RefusedException">There is no amount of money under the key, or one finer than that.</exception>
    public static long Money(this FoxieMessage request, string key) =>
        MoneyText.ReadHundredths(request.Text(key)) ?? throw new RefusedException(Refusal.Invalid);

    /// <exception cref="RefusedException">There is nothing in Base64 under the key.</exception>
    public static byte[] Bytes(this FoxieMessage request, string key)
    {
        string text = request.Text(key);
        byte[] bytes = new byte[text.Length];
        return Convert.TryFromBase64String(text, bytes, out int length) ? bytes[..length] : throw new RefusedException(Refusal.Invalid);
    }

    /// <exception cref="RefusedException">There is neither true nor false under the key.</exception>
    public static bool Flag(this FoxieMessage request, string key) =>
        request.GetValueOrDefault(key) is bool flag ? flag : throw new RefusedException(Refusal.Invalid);

    /// <exception cref="RefusedException">There are not so many whole numbers under the key.</exception>
    public static int[] Numbers(this FoxieMessage request, string key, int count)
    {
        int[] numbers = [.. (request.FindList(key) ?? []).OfType<long>().Where(number => number == (int)number).Select(number => (int)number)];
        return numbers.Length == count && request.FindList(key)!.Count == count ? numbers : throw new RefusedException(Refusal.Invalid);
    }
}
