using Xunit;

namespace Quorvane.Backend.Tests.Support;

static class Refused
{
    /// <summary>The reason why something was refused.</summary>
    public static async Task<Refusal> Why(Task request) => (await Assert.ThrowsAsync<RefusedException>(() => request)).Reason;
}
