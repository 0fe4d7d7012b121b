/*
 * Decides whether a lobby passes one search filter: the entry is compared as text if the filter
 * has a text operand, otherwise as a number, and the order found is then judged by the comparison.
 * An entry that is missing or isn't a number meets only NotEqual.
 */
using System.Globalization;
using Quorvane.Vorn.Protobuf;

namespace Quorvane.Backend.Rpc;

/// <summary>Conditions of a search for lobbies. Each compares an entry of the lobby's data with the operand that the searcher filled in.</summary>
static class LobbyConditions
{
    public static bool IsMet(LobbyFilter filter, Lobby lobby)
    {
        if (!lobby.Data.TryGetValue(filter.Name, out string? value))
            return filter.Comparison == Comparison.NotEqual;
        // Text goes by ordinal order, not by amount: "10" is less than "9" here, yet greater when
        // the operand is a number.
        if (filter.StringValue.Length > 0)
            return IsMet(filter.Comparison, string.CompareOrdinal(value, filter.StringValue));

        double operand = filter.FloatValue != 0 ? filter.FloatValue : filter.IntValue;
        return double.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out double number)
            ? IsMet(filter.Comparison, number.CompareTo(operand))
            : filter.Comparison == Comparison.NotEqual;
    }

    static bool IsMet(Comparison comparison, int order) => comparison switch
    {
        Comparison.EqualToOrLessThan => order <= 0,
        Comparison.LessThan => order < 0,
        Comparison.Equal => order == 0,
        Comparison.GreaterThan => order > 0,
        Comparison.EqualToOrGreaterThan => order >= 0,
        Comparison.NotEqual => order != 0,
        _ => false,
    };
}
