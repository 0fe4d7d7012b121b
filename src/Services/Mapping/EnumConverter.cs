using System.Collections.Frozen;

namespace Quorvane.Vorn;

/// <summary>Translates between a message's enumeration and the model's, by the names of their values.</summary>
public static class EnumConverter<TProto, TModel>
    where TProto : struct, Enum
    where TModel : struct, Enum
{
    static readonly FrozenDictionary<TProto, TModel> Models =
        Enum.GetValues<TModel>().ToFrozenDictionary(model => Enum.Parse<TProto>(model.ToString()));

    static readonly FrozenDictionary<TModel, TProto> Messages =
        Enum.GetValues<TProto>().ToFrozenDictionary(message => Enum.Parse<TModel>(message.ToString()));

    /// <exception cref="KeyNotFoundException">A newer server sent a value that this version does not know.</exception>
    public static TModel ToModel(TProto value) => Find(Models, value);

    /// <exception cref="KeyNotFoundException">The value is none of the enumeration's.</exception>
    public static TProto ToMessage(TModel value) => Find(Messages, value);

    public static TProto[] ToMessageArray(TModel[] values) => Array.ConvertAll(values, ToMessage);

    static TTo Find<TFrom, TTo>(FrozenDictionary<TFrom, TTo> table, TFrom value)
        where TFrom : struct, Enum
        where TTo : struct, Enum =>
        table.TryGetValue(value, out TTo found)
            ? found
            : throw new KeyNotFoundException($"{typeof(TFrom).Name} has no value {value}.");
}
