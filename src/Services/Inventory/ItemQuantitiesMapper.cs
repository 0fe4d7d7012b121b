namespace Quorvane.Vorn;

/// <summary>Amounts travel as a list. An id that comes twice counts twice.</summary>
static class ItemQuantitiesMapper
{
    public static ItemQuantities ToModel(IEnumerable<Protobuf.ItemQuantity> amounts)
    {
        var quantities = new ItemQuantities();
        foreach (Protobuf.ItemQuantity amount in amounts)
            quantities.AddAmount(amount.Id, amount.Amount);
        return quantities;
    }

    public static Protobuf.ItemQuantity[] ToMessage(ItemQuantities quantities) =>
        [.. quantities.Select(entry => new Protobuf.ItemQuantity { Id = entry.Key, Amount = entry.Value })];
}
