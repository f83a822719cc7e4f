using Duskroll.Data;

namespace Duskroll.Battle.Sim.Pickups;

/// <summary>Visuals of an item, switched by <see cref="Item"/>.</summary>
public class ItemLook : Component
{
    /// <summary>The parachute.</summary>
    public required SceneObject SpawnerObject { get; init; }

    /// <summary>Highlight of a landed item, visible from afar.</summary>
    public required SceneObject HighlightEffect { get; init; }

    /// <summary>Effect that is played where the item was collected.</summary>
    public required Template PickedUpFeedback { get; init; }

    public static string TemplateOf(ItemType type) => $"Pickups/{type}";
}
