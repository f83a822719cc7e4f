/*
 * Handles a client's side of the talk with the room server. Requests for a respawn or a pack go
 * out over the local client's connection, and the handlers set up in RegisterEventHandlers turn
 * incoming messages into changes of the HUD, the tanks and the local profiles. A request returns
 * before it is answered, so cards and packs change the stock only when the reply arrives. Two
 * profiles are kept in step: the one on the local tank, used in battle, and App.UserProfile, which
 * holds the inventory and the deck.
 */
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Social.Chat;

namespace Duskroll.Battle.Net;

// The client's requests to the room server, its answers and its events.
public sealed partial class TankNetworkManager
{
    /// <summary>Raised for a chat phrase of a player in this match.</summary>
    public event Action<InGameChatController.InGameChatMessage>? ReceivedMessageEvent;

    public void NotifyMessageReceived(InGameChatController.InGameChatMessage message) => ReceivedMessageEvent?.Invoke(message);

    /// <summary>Requests an instant respawn.</summary>
    public void SendServerInstantRespawn()
    {
        // The pattern fails both without a local tank and for one with DontRespawn set, so neither
        // sends a request.
        if (LocalController is not { DontRespawn: false } tank)
            return;
        if (OfflineMode)
        {
            // Nobody can answer offline, so the respawn is granted at once, and the HUD gets the
            // same call as for a server's reply.
            tank.InstantRespawnTime();
            GameHud.OnInstantRespawnAnswered(granted: true, price: 0);
        }
        else
            LocalClient?.Connection?.Send(
                BattleMessages.InstantRespawn, new NetworkUniqueIdMessage(App.UserProfile?.PublicId ?? UniqueId.Empty));
    }

    /// <summary>Requests a pack; returns false without a connection to a room server.</summary>
    public bool SendServerPurchasePack(PackItemData pack)
    {
        // True means only that the request was sent; OnPackPurchased learns whether the purchase
        // succeeded.
        if (LocalController == null || LocalClient?.Connection is not { } connection)
            return false;
        connection.Send(BattleMessages.PurchasePack, new PackPurchase(App.UserProfile?.PublicId ?? UniqueId.Empty, pack.UniqueId));
        return true;
    }

    /// <summary>
    /// Must run for each new NetworkClient. OnPowerUpHit and EndAilments are also called directly
    /// by an authority without a server, so they can't rely on a message having arrived.
    /// </summary>
    private void RegisterEventHandlers(NetworkClient client)
    {
        client.Handle(BattleMessages.WorldEvents, message => OnWorldEvents(message.Read<NetworkMessageList<WorldEvent>>()));
        client.Handle(BattleMessages.ShotReceived, message => OnShotReceived(message.Read<WorldEvent>()));
        client.Handle(BattleMessages.ShotFired, message => OnShotFired(message.Read<WorldEvent>()));
        client.Handle(BattleMessages.Killed, message => OnKilled(message.Read<KillEvent>()));
        client.Handle(BattleMessages.BattleFinished, message => OnBattleFinished(message.Read<MatchResult>()));
        client.Handle(BattleMessages.TankLoot, message => OnTankLoot(message.Read<PowerUpEvent>()));
        client.Handle(BattleMessages.PowerUpHit, message => OnPowerUpHit(message.Read<WorldEvent>()));
        client.Handle(BattleMessages.SkillActivation, message => OnSkillActivation(message.Read<WorldEvent>()));
        client.Handle(BattleMessages.Chat, message => NotifyMessageReceived(message.Read<InGameChatController.InGameChatMessage>()));
        client.Handle(BattleMessages.PowerUpActivation, message => OnPowerUpActivation(message.Read<PowerUpActivationResponse>()));
        client.Handle(BattleMessages.RemoveTankFlames, message => EndAilments(message.Read<UserMessage>(), Ailment.Burning));
        client.Handle(BattleMessages.RemoveTankFrozens, message => EndAilments(message.Read<UserMessage>(), Ailment.Frozen));
        client.Handle(BattleMessages.PackPurchased, message => OnPackPurchased(message.Read<PackPurchaseResponse>()));
        client.Handle(BattleMessages.RespawnAnswered, message =>
        {
            var answer = message.Read<RespawnResponse>();
            GameHud.OnInstantRespawnAnswered(answer.Granted, answer.Price);
        });
    }

    private void OnBattleFinished(MatchResult result)
    {
        if (App.UserProfile is { } user)
        {
            // Final replaces the local amount instead of being subtracted: with a Final of 7 the
            // stock becomes 7, whatever was counted before. Standard ammo and unknown ids are
            // skipped.
            foreach (var (id, used) in result.Stats.ConsumedAmmo)
            {
                if (Ammo.Get(id) is { Standard: false } ammo)
                    user.Inventory.Set(ammo.CreateItem(), used.Final);
            }
        }
        Utils.FindTypeTag<GameStatus>()?.UpdateScores(result.FinalScores);
        if (LocalController?.UserProfile is { } profile)
            profile.Stats = result.Stats;
        NotifyTimeout(result.TeamA, result.TeamB, result.FinalScores);
    }

    private void OnTankLoot(PowerUpEvent loot) => TankControllerFromId(loot.WhoId)?.CollectedLoot(loot.Type);

    private void OnPowerUpActivation(in PowerUpActivationResponse answer)
    {
        // ConsumeCard runs only after a positive answer. The HUD is told in either case, so that
        // it can also settle a refused card.
        if (answer.Activated && LocalController?.UserProfile?.ConsumeCard(answer.Slot) is { } card && App.UserProfile is { } user)
            RemoveFromStock(user, card, answer.Slot);
        GameHud.ConfirmPowerUpActivation(answer.Slot, answer.Activated, answer.Time);
    }

    /// <summary>Removes a used card from the inventory, and from its deck slot when too few are left.</summary>
    private static void RemoveFromStock(LocalProfile user, PowerUpCardData card, int slot)
    {
        var item = user.Inventory.OfData(card).FirstOrDefault();
        user.Inventory.TryRemove(item, 1);
        // The slot is emptied when the stock no longer covers all copies in the deck. With two
        // copies in the deck, going from 3 to 2 keeps the slot, while going from 2 to 1 clears it.
        // Without a deck the comparison is false, so only a missing item clears the slot.
        if (item == null || user.Inventory.GetAmount(item) < user.BattleDeck?.Count(held => held == card))
            user.SetPowerUpCardSlot(null, slot, notifyServer: false);
    }

    private void OnPackPurchased(in PackPurchaseResponse answer)
    {
        if (App.Packs.Get(answer.PackId) is not { } pack)
            return;
        if (!answer.Purchased)
        {
            GameHud.OnPackPurchaseFail(pack);
            return;
        }
        DeliverLocalPack(pack);
        GameHud.OnPackPurchaseConfirmation(pack);
    }

    /// <summary>
    /// The battle profile claims everything in the pack, but the account's inventory receives only
    /// the ammo here.
    /// </summary>
    private void DeliverLocalPack(PackItemData pack)
    {
        LocalController?.UserProfile?.Claim(pack.ClaimablesFactories);
        if (App.UserProfile is not { } user)
            return;
        foreach (var factory in pack.ClaimablesFactories.OfType<AmmoFactoryData>())
        {
            var item = factory.Ammo!.CreateItem();
            // Set takes a total, so the present amount is added first: 5 held and 10 bought give
            // 15.
            user.Inventory.Set(item, user.Inventory.GetAmount(item) + factory.Amount);
        }
    }
}
