using System.Security.Cryptography;
using System.Text;

namespace Quorvane.Backend;

/// <summary>New ids, tickets and the luck of opened cases. The bytes come from outside, so that a run can be repeated.</summary>
public sealed class Secrets(Func<int, byte[]> newBytes)
{
    public string NewId() => Convert.ToHexStringLower(newBytes(16));

    /// <summary>Something that only its holder knows. The store keeps no more than its <see cref="HashOf"/>.</summary>
    public string NewToken() => Convert.ToHexStringLower(newBytes(32));

    /// <summary>Makes the same password look different in each log-in.</summary>
    public byte[] NewSalt() => newBytes(16);

    /// <summary>A number from 0 to below the limit, each equally likely.</summary>
    public int Below(int limit)
    {
        uint fair = uint.MaxValue - (uint.MaxValue % (uint)limit);
        while (true)
        {
            uint number = BitConverter.ToUInt32(newBytes(4));
            if (number < fair)
                return (int)(number % (uint)limit);
        }
    }

    /// <summary>Tokens are long and random, so a quick hash protects them.</summary>
    public static byte[] HashOf(string token) => SHA256.HashData(Encoding.UTF8.GetBytes(token));
}
