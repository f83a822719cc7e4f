using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Engine.Physics;
using static Duskroll.Battle.Sim.Pickups.Item;

namespace Duskroll.Battle.Sim.Pickups;

/// <summary>Creates items: on the authority for all clients, and on clients when the authority announces one.</summary>
public static class ItemTemplates
{
    /// <summary>Size of the box in which a tank collects an item, in metres.</summary>
    private static readonly Vector3 _reach = new(2.6f, 2, 2.6f);

    /// <summary>Kind and arrival of an item by its network template id.</summary>
    private static readonly Dictionary<Guid, (ItemType Type, SpawnType Method)> _known =
        (from type in Enum.GetValues<ItemType>()
         where type != ItemType.None
         from method in Enum.GetValues<SpawnType>()
         select (type, method)).ToDictionary(IdOf);

    public static IEnumerable<Guid> Ids => _known.Keys;

    /// <summary>Spawns an item on the authority and all clients.</summary>
    public static Item Spawn(ItemType type, SpawnType method, Vector3 position, Quaternion rotation)
    {
        var item = Make(type, method);
        item.Object.SetPose(position, rotation);
        var network = item.Get<NetworkObject>()!;
        network.TemplateId = IdOf((type, method));
        var host = Host.Current;
        host.Scenes.Current.Add(item);
        App.NetworkManager.Server?.Spawn(network);
        return item;
    }

    /// <summary>Creates an item that the authority announced.</summary>
    public static SceneObject Spawn(Vector3 position, Guid templateId)
    {
        var (type, method) = _known[templateId];
        var item = Make(type, method);
        item.Object.Position = position;
        return Host.Current.Scenes.Current.Add(item).Object;
    }

    private static Guid IdOf((ItemType Type, SpawnType Method) item) =>
        new(0x2c4e91d7, 0x5a30, 0x4b6f, 0x8e, 0x11, 0x70, 0xd2, 0x9a, 0x35, (byte)item.Method, (byte)item.Type);

    private static Item Make(ItemType type, SpawnType method)
    {
        Item item = type switch
        {
            ItemType.FixPackItem => new FixPackItem(),
            ItemType.SoftCurrencyItem => new SoftCurrencyItem(),
            ItemType.HardCurrencyItem => new HardCurrencyItem(),
            ItemType.DamagePowerUpItem => new DamagePowerUpItem(),
            ItemType.FireRatePowerUpItem => new FireRatePowerUpItem(),
            ItemType.ScoreItem => new ScorePackItem(),
            ItemType.GasItem => new GasPackItem(),
            _ => throw new ArgumentOutOfRangeException(nameof(type)),
        };
        item.SpawnMethod = method;
        item.Object.Name = type.ToString();
        item.Object.Add(new BoxCollider { IsTrigger = true, Size = _reach, Center = new(0, _reach.Y / 2, 0) });
        item.Object.Add(new NetworkObject());
        return item;
    }
}
