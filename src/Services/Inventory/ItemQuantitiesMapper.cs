namespace Quorvane.Vorn;

/// <summary>Amounts travel as a list.</summary>
static class ItemQuantitiesMapper
{
    /// <exception cref="InvalidDataException">An id comes twice, so that nobody can tell how much there is.</exception>
    public static ItemQuantities ToModel(IEnumerable<Protobuf.ItemQuantity> amounts)
    {
        var quantities = new ItemQuantities();
        foreach (Protobuf.ItemQuantity amount in amounts)
        {
            if (!quantities.TryAdd(amount.Id, amount.Amount))
                throw new InvalidDataException($"The server sent two amounts of {amount.Id}.");
        }

        return quantities;
    }

    /// <summary>What the player was given: all of it counts.</summary>
    public static ItemQuantities Sum(IEnumerable<Protobuf.ItemQuantity> amounts)
    {
        var quantities = new ItemQuantities();
        foreach (Protobuf.ItemQuantity amount in amounts)
            quantities.AddAmount(amount.Id, amount.Amount);
        return quantities;
    }

    public static Protobuf.ItemQuantity[] ToMessage(ItemQuantities quantities) =>
        [.. quantities.Select(entry => new Protobuf.ItemQuantity { Id = entry.Key, Amount = entry.Value })];
}
