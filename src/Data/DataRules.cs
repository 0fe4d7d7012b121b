using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Quorvane.Data;

/// <summary>Bounds what a field of a data file may hold. On a list, numbers are checked one by one.</summary>
[AttributeUsage(AttributeTargets.Property)]
public abstract class DataRuleAttribute : Attribute
{
    /// <summary>What to give instead, or null if the value is fine: "a number above 0".</summary>
    internal abstract string? Remedy(object value);

    private protected static string Text(double number) => number.ToString(CultureInfo.InvariantCulture);
}

/// <summary>A rule for numbers.</summary>
public abstract class NumberRuleAttribute : DataRuleAttribute
{
    private protected abstract bool Allows(double number);

    private protected abstract string Description { get; }

    internal sealed override string? Remedy(object value) =>
        value is IConvertible number and not string && !Allows(number.ToDouble(CultureInfo.InvariantCulture)) ? Description : null;
}

/// <summary>The number must be larger than this.</summary>
public sealed class AboveAttribute(double limit) : NumberRuleAttribute
{
    public double Limit => limit;

    private protected override string Description => $"a number above {Text(limit)}";

    private protected override bool Allows(double number) => number > limit;
}

/// <summary>The number must be this or larger.</summary>
public sealed class AtLeastAttribute(double least) : NumberRuleAttribute
{
    public double Least => least;

    private protected override string Description => $"a number of at least {Text(least)}";

    private protected override bool Allows(double number) => number >= least;
}

/// <summary>The number must lie in this range; both ends are allowed.</summary>
public sealed class BetweenAttribute(double least, double greatest) : NumberRuleAttribute
{
    public double Least => least;

    public double Greatest => greatest;

    private protected override string Description => $"a number from {Text(least)} to {Text(greatest)}";

    private protected override bool Allows(double number) => number >= least && number <= greatest;
}

/// <summary>The text, list or table must hold something.</summary>
public sealed class NotEmptyAttribute : DataRuleAttribute
{
    internal override string? Remedy(object value) => value switch
    {
        "" => "a text",
        ICollection { Count: 0 } => "at least one entry",
        _ => null,
    };
}

/// <summary>The first numbers of a list of points must grow from one to the next.</summary>
public sealed class RisingAttribute : DataRuleAttribute
{
    internal override string? Remedy(object value)
    {
        if (value is IReadOnlyList<Vector2> points)
        {
            for (int i = 1; i < points.Count; i++)
            {
                if (points[i].X <= points[i - 1].X)
                    return $"points whose first number grows; [{Text(points[i].X)}, {Text(points[i].Y)}] comes too late";
            }
        }

        return null;
    }
}
