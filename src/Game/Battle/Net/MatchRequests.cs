/*
 * Registers a handler for each request that a player can send during a match, and answers those
 * for which the game waits. RegisterHandlers filters all requests by the match's state and the
 * sender's client before a handler runs. Respawn and SellPack check the request, then pass a
 * callback to Charge, which asks the match host for gold and serves the player when the answer
 * arrives. Since that can be later, the callbacks check again what may have changed. PlayCard and
 * PostChatPhrase finish at once.
 */
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Social.Chat;
using Client = Duskroll.Battle.Net.TankNetworkManager.Client;

namespace Duskroll.Battle.Net;

/// <summary>Handles players' requests to the authority of their match. The connection alone identifies the player.</summary>
internal sealed class MatchRequests(TankNetworkManager match)
{
    /// <summary>
    /// Reused for the input messages of all clients, so its content holds only until the next
    /// message is read.
    /// </summary>
    private readonly NetworkMessageList<UserInput> _inputsRead = new();

    public void RegisterHandlers(NetworkServer server)
    {
        RegisterHandlers(BattleMessages.UserInputs, (client, message) =>
        {
            _inputsRead.Deserialize(message.Reader);
            client.TankController!.ServerRegisterUserInput(_inputsRead);
        });
        RegisterHandlers(BattleMessages.InstantRespawn, (client, _) => Respawn(client));
        RegisterHandlers(BattleMessages.PlayPowerUpCard, (client, message) => PlayCard(client, message.Read<PowerUpCardEvent>()));
        RegisterHandlers(
            BattleMessages.ChatFromPlayer,
            (client, message) => PostChatPhrase(client, message.Read<InGameChatController.InGameChatMessage>().MessageType));
        RegisterHandlers(BattleMessages.PurchasePack, (client, message) => SellPack(client, message.Read<PackPurchase>().PackId));

        // Requests of players without a tank are ignored.
        void RegisterHandlers(ushort id, Action<Client, NetworkMessage> handle) => server.Handle(id, message =>
        {
            // The handlers use TankController without a null check and rely on IsValid here.
            if (match.IsRunning && match.GetClient(message.Connection) is { IsValid: true } client)
                handle(client, message);
        });
    }

    /// <summary>Always answers, so that the player can try again after a refusal.</summary>
    private void Respawn(Client client)
    {
        var tank = client.TankController!;
        // With FreeEnergy the price is 0, so Charge serves at once without asking the host.
        var price = client.UserProfile.Rank is { FreeEnergy: true } ? 0 : App.UserProfileData.InstantRespawnCost;
        // Refuses a living tank, one that may not respawn, and a player whose earlier payment is
        // still open.
        if (tank is not { IsDead: true, DontRespawn: false } || client.IsPaying)
        {
            Answer(false);
            return;
        }
        Charge(client, price, "InstantRespawn", paid =>
        {
            // The tank may have respawned while the payment was processed.
            var isServed = paid && tank is { Destroyed: false, IsDead: true };
            // When the tank is back by itself, false is returned: the price isn't added to
            // GoldSpent and is refunded after the match.
            if (isServed)
                tank.InstantRespawnTime();
            Answer(isServed);
            return isServed;
        });

        void Answer(bool granted) =>
            client.Connection?.Send(BattleMessages.RespawnAnswered, new RespawnResponse(granted, price), BattleMessages.EventChannel);
    }

    private void SellPack(Client client, UniqueId packId)
    {
        var profile = client.UserProfile;
        // Only packs with a positive gold price pass, so Charge can't take its free path here.
        // Whether the player can claim the content is checked before any gold is taken.
        if (App.Packs.Get(packId) is not { InGamePurchase: true, BaseStoreInfo.HardCurrency.Value: > 0 } pack
            || client.IsPaying || !profile.CanClaim(pack.ClaimablesFactories))
        {
            Answer(false);
            return;
        }
        Charge(client, pack.BaseStoreInfo.HardCurrency.Value, pack.Name, paid =>
        {
            if (paid)
            {
                profile.Claim(pack.ClaimablesFactories);
                // Only the ammo in the pack is entered in the battle's stats; its other content is
                // just claimed.
                foreach (var factory in pack.ClaimablesFactories.OfType<AmmoFactoryData>())
                    profile.Stats.AddPurchasedAmmo(factory.Ammo!.UniqueId, factory.Amount);
            }
            Answer(paid);
            return paid;
        });

        void Answer(bool purchased) =>
            client.Connection?.Send(BattleMessages.PackPurchased, new PackPurchaseResponse(purchased, packId), BattleMessages.EventChannel);
    }

    /// <summary>Charges gold; one payment at a time, so that a double click pays once. The callback is told whether the player has paid,
    /// and returns true when he got something for it.</summary>
    private void Charge(Client client, int price, string what, Func<bool, bool> serve)
    {
        // Nothing to charge: a price of 0 is served as paid, while a price of 20 without a host is
        // served as unpaid.
        if (price <= 0 || match.MatchHost == null)
        {
            serve(price <= 0);
            return;
        }
        // Set before the call, since a host that answers immediately would otherwise clear the
        // flag first and leave the player blocked.
        client.IsPaying = true;
        match.MatchHost.ChargeGold(client.Seat!, price, what, hasPaid =>
        {
            client.IsPaying = false;
            // A payment that arrives after the match's end is served as unpaid. GoldSpent grows
            // only when something was delivered: 50 paid for nothing stay out of it and are
            // refunded.
            if (serve(hasPaid && match.IsRunning))
                client.GoldSpent += price;
        });
    }

    /// <summary>Plays a card from the player's own deck. Always answers, since the player's button waits for it.</summary>
    private void PlayCard(Client client, in PowerUpCardEvent played)
    {
        var (tank, profile, place) = (client.TankController!, client.UserProfile, played.Position);
        PowerUp? powerUp = null;
        // The sum is finite only if no coordinate is NaN or infinite, so one test covers all
        // three. A slot outside the deck gives null and is refused like a disabled card.
        if (!match.StopRegisteringInputs && tank.IsAlive && float.IsFinite(place.X + place.Y + place.Z)
            && profile.BattleDeck?.ElementAtOrDefault(played.PowerUpSlot) is { Disabled: false } card)
        {
            // A card with a target is placed on the ground plane, so (3, 7, 5) becomes (3, 0, 5);
            // the others take effect at the tank, whatever position was sent.
            powerUp = match.UsePowerUp(card, tank, card.RequiresPosition ? place with { Y = 0 } : tank.Object.Position);
            profile.ConsumeCard(played.PowerUpSlot);
            profile.Stats.AddCard(card.UniqueId, played.PowerUpSlot);
        }
        client.Connection?.Send(
            BattleMessages.PowerUpActivation,
            new PowerUpActivationResponse { Slot = played.PowerUpSlot, Activated = powerUp != null, Time = powerUp?.Time ?? 0 },
            BattleMessages.EventChannel);
    }

    private static void PostChatPhrase(Client client, InGameChatController.InGameChatMessageType phrase)
    {
        // The number comes from the player and may match no phrase; such messages are dropped. The
        // sender's id is taken from the client.
        if (Enum.IsDefined(phrase))
            Utils.FindTypeTag<BattleChat>()?.OnServerReceiveMessage(new(client.PlayerId, phrase));
    }
}
