using System.Diagnostics.CodeAnalysis;

namespace Quorvane.RpcSupport;

/// <summary>How messages compare their floating-point fields: 0 equals -0, and NaN equals nothing.</summary>
static class FloatComparers
{
    public static readonly IEqualityComparer<float> ByValueSingleEqualityComparer = new Singles();
    public static readonly IEqualityComparer<double> ByValueDoubleEqualityComparer = new Doubles();

    sealed class Singles : IEqualityComparer<float>
    {
        public bool Equals(float x, float y) => x == y;
        public int GetHashCode([DisallowNull] float number) => number.GetHashCode();
    }

    sealed class Doubles : IEqualityComparer<double>
    {
        public bool Equals(double x, double y) => x == y;
        public int GetHashCode([DisallowNull] double number) => number.GetHashCode();
    }
}
