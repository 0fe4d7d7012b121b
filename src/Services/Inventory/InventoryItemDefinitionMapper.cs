/*
 * Turns catalogue entries from the server into models, with both price lists keyed by currency id
 * for direct lookup.
 */
using Microsoft.Extensions.Logging;

namespace Quorvane.Vorn;

public sealed class InventoryItemDefinitionMapper(ILogger log)
    : ModelMapper<Protobuf.InventoryItemDefinition, InventoryItemDefinition>(log)
{
    /// <summary>
    /// ToDictionary throws an ArgumentException when one price list names the same id twice.
    /// </summary>
    public override InventoryItemDefinition ToModel(Protobuf.InventoryItemDefinition message) => new()
    {
        Id = message.Id,
        Name = message.Name,
        BuyPrices = message.BuyPrices.ToDictionary(price => price.Id, price => price.Amount),
        SellPrices = message.SellPrices.ToDictionary(price => price.Id, price => price.Amount),
        Properties = new Dictionary<string, string>(message.Properties),
    };
}
