using Quorvane.Engine;

namespace Quorvane.Zandrove.Player;

/// <summary>Finds curve parameters by their numbers. Each controller registers its own when it is set up.</summary>
public static class CurveParameterRegistry
{
    static readonly Logger Log = Logger.Create(typeof(CurveParameterRegistry));
    static readonly Slot<Dictionary<int, CurveParameter>> Parameters = new(() => []);

    /// <summary>The first parameter of a number stays: every player registers the same ones.</summary>
    public static void Register(CurveParameter parameter)
    {
        if (parameter.Id < 0)
            Log.Error($"A curve parameter has the id {parameter.Id} and can't be found; give it a number from 0.");
        else
            Parameters.Value!.TryAdd(parameter.Id, parameter);
    }

    public static CurveParameter? Get(int id)
    {
        if (id >= 0 && Parameters.Value!.TryGetValue(id, out CurveParameter? parameter))
            return parameter;
        Log.Error($"No curve parameter has the id {id}.");
        return null;
    }
}
