using Microsoft.Extensions.Logging;

namespace Quorvane.Vorn;

/// <summary>Looks each item's definition up in the catalogue; an item outside it keeps none.</summary>
public sealed class InventoryItemMapper(ILogger log, Func<int, InventoryItemDefinition?> findDefinition)
    : ModelMapper<Protobuf.InventoryItem, InventoryItem>(log)
{
    public override InventoryItem ToModel(Protobuf.InventoryItem message) => new()
    {
        Id = message.Id,
        Definition = findDefinition(message.DefinitionId),
        Quantity = message.Quantity,
        Flags = message.Flags,
        Extra = message.Extra,
    };
}
