/*
 * Checks how a stored UserProfile record becomes a live profile, and which gaps or unknown ids it
 * tolerates. Most tests take a fresh copy of the embedded newcomer's JSON, change one part of it,
 * read it with Json.Read and convert it with Create or CreateLocal against run.Data. The SignedIn
 * run has to exist before the conversion, because it enters the host that supplies the game data
 * and the clock. Depending on the field, bad data is dropped, replaced by a default, or refused
 * with an exception.
 */
using System.Reflection;
using System.Text.Json.Nodes;
using Duskroll.Data;
using Duskroll.Offers;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Tests.Players;

public class UserProfileTests
{
    /// <summary>
    /// Names real ammo where ammo is expected; the order and clan tests reuse it as an arbitrary
    /// valid id.
    /// </summary>
    private const string ShortRange = "92d7a0db-a272-c495-a9a9-68a669a36509";
    private const string HighExplosive = "63f428fe-6c44-7d44-ea93-14494cdd5145";
    /// <summary>
    /// Well formed, but absent from the game's content, so lookups of it fail.
    /// </summary>
    private const string Unknown = "11111111-2222-4333-8444-555555555555";

    [Fact]
    public void TheNewcomersDocumentIsWhole()
    {
        // Compares the record's public fields with the keys of the embedded document. A field
        // added to UserProfile therefore needs a key there as well, or this test fails.
        var keys = typeof(UserProfile).GetFields(BindingFlags.Instance | BindingFlags.Public).Select(field => field.Name);
        Assert.Equal(keys.Order(), SignedIn.NewcomerJson().Select(member => member.Key).Order());

        using var run = new SignedIn();
        var player = run.Profile;
        Assert.Equal(3, player.EquippedTank!.Tier);
        Assert.Equal(2, player.EquippedTank.PartsUpgrades.Turret);
        Assert.NotNull(player.EquippedTechSkill);
        Assert.NotNull(player.EquippedPattern);
        Assert.NotNull(player.EquippedDecal);
        Assert.Equal(2, player.EquippedAmmoDatas!.Count(ammo => ammo!.Data.AmmoSkill != null));
        // A card in the deck has to be in stock too; a deck entry with an amount of zero would
        // fail here.
        Assert.All(player.BattleDeck!, card => Assert.NotEqual(0, player.Inventory.GetAmount(card!.CreateItem())));
        Assert.True(player.UnlockedAmmo && player.UnlockedPowerUps && player.UnlockedCustoms && player.TutorialDone && player.CanShowAds);
        Assert.Contains(player.EquippedTank, player.Inventory);
        // Rank and level follow from score and battles, so the equipped profile must agree with
        // the tables in the game data.
        Assert.Equal(player.Rank, run.Data.Ranks.GetByScore(player.Stats.Score));
        Assert.Equal(player.PlayerLevel, run.Data.PlayerLevels.GetByBattles(player.Stats.Battles));
    }

    [Fact]
    public void TheServersBalancesReplaceTheRewardsOfPassedRanks()
    {
        using var run = new SignedIn();

        // Creating the profile passes five ranks and nine levels, each with gold and a full tank as rewards.
        Assert.Equal((2400, 85, 100, 60), (run.Profile.SoftCurrency, run.Profile.HardCurrency, run.Profile.Energy, run.Profile.TechPoints));
    }

    [Theory]
    [InlineData("nextLeagueReset")]
    [InlineData("cardCollection")]
    [InlineData("duroz")]
    [InlineData("decals")]
    [InlineData("patterns")]
    [InlineData("pendingOrders")]
    [InlineData("name")]
    public void ARecordThatLacksWhatItNeedsGivesNoProfile(string key)
    {
        using var run = new SignedIn();
        var json = SignedIn.NewcomerJson();
        // NewcomerJson parses the document anew on each call, so the removal affects this case
        // alone.
        json.Remove(key);

        // The lambda covers both reading and converting, so the exception may come from either
        // step.
        Assert.Throws<InvalidDataException>(() => Json.Read<UserProfile>(json)!.CreateLocal(run.Data));
    }

    [Fact]
    public void UnknownAmmoStopsTheProfileAndUnknownTokensDoNot()
    {
        using var run = new SignedIn();
        var tokens = SignedIn.NewcomerJson();
        tokens["tokenCollection"]!.AsObject().Add(Unknown, 3);
        tokens["tokenCollection"]!.AsObject().Add(UniqueId.Empty.ToString(), 3);
        // The newcomer's own token is the one that remains; the two added entries are dropped
        // without an error.
        Assert.Single(Json.Read<UserProfile>(tokens)!.CreateLocal(run.Data).TankToken);

        var ammo = SignedIn.NewcomerJson();
        ammo["ammoCollection"]!.AsObject().Add(Unknown, 3);
        // Unlike tokens, ammo that can't be found stops the conversion. ThrowsAny also accepts
        // exceptions derived from KeyNotFoundException.
        Assert.ThrowsAny<KeyNotFoundException>(() => Json.Read<UserProfile>(ammo)!.Create(run.Data));
    }

    /// <summary>
    /// There are three slots. Fewer than three entries give the default set, even if those sent are
    /// known. In a full list, an empty id in the second slot turns into Long Range, but one in the
    /// first stays empty when Short Range is already in the second. An unknown id empties its slot.
    /// A fourth entry is ignored when unknown and refuses the record when known. The same ammo may
    /// fill two slots.
    /// </summary>
    [Theory]
    [InlineData("[]", "Short Range,Long Range,Armour-Piercing")]
    [InlineData($"""["{HighExplosive}","{HighExplosive}"]""", "Short Range,Long Range,Armour-Piercing")]
    [InlineData($"""["{HighExplosive}","00000000-0000-0000-0000-000000000000","{Unknown}"]""", "High-Explosive,Long Range,")]
    [InlineData($"""["00000000-0000-0000-0000-000000000000","{ShortRange}","{HighExplosive}"]""", ",Short Range,High-Explosive")]
    [InlineData($"""["{HighExplosive}","{ShortRange}","{ShortRange}","{Unknown}"]""", "High-Explosive,Short Range,Short Range")]
    [InlineData($"""["{HighExplosive}","{ShortRange}","{ShortRange}","{ShortRange}"]""", null)]
    public void FillsTheAmmoSlots(string sent, string? equipped)
    {
        // An expected null stands for a refused record. Otherwise the names are joined with
        // commas, so an empty slot shows as nothing between them.
        using var run = new SignedIn();
        var json = SignedIn.NewcomerJson();
        json["equippedAmmos"] = JsonNode.Parse(sent);
        var record = Json.Read<UserProfile>(json)!;

        if (equipped == null)
            Assert.Throws<InvalidDataException>(() => record.Create(run.Data));
        else
            Assert.Equal(equipped, string.Join(",", record.Create(run.Data).EquippedAmmoDatas!.Select(ammo => ammo?.Name)));
    }

    [Fact]
    public void KeepsEmptySlotsAndLeavesOutAnUnknownTank()
    {
        using var run = new SignedIn();
        var json = SignedIn.NewcomerJson();
        // The empty slot has to keep its place, because cards are played by slot number; closing
        // the gap would move the third card.
        json["battleDeck"]![1] = null;
        json["activeTankId"] = Unknown;
        // Text that is no number gives a league score of 0 and doesn't refuse the record.
        json["leagueScore"] = "many";
        var profile = Json.Read<UserProfile>(json)!.CreateLocal(run.Data);

        // An unknown active tank leaves the player without an equipped tank or decal, but the
        // three owned tanks stay in the inventory.
        Assert.Equal([true, false, true], profile.BattleDeck!.Select(card => card != null));
        Assert.Equal(
            (null, null, 0, 3),
            (profile.EquippedTank, profile.EquippedDecal, profile.LeagueScore, profile.Inventory.OfType<TankData.Item>().Count()));
    }

    [Fact]
    public void RebuildsPendingOrders()
    {
        using var run = new SignedIn();
        // The index in the turret's list is the level that the rebuilt order must show, here 3.
        var upgrade = run.Profile.EquippedTank!.Parts.Turret[3].UniqueId;
        var json = SignedIn.NewcomerJson();
        // The pack order below carries just an id, so its contents have to come from this offer,
        // which is stored under the same id.
        json["ordersRemoteOffers"] = Json.Parse($$"""
            {
                "{{Unknown}}": {
                    "name": "Dusk Sale", "pack": { "soft": 0, "hard": 50, "energy": 100, "duroz": ["{{Unknown}}"], "durozUpgrades": {} }
                }
            }
            """);
        json["pendingOrders"] = Json.Parse($$"""
            [
                { "id": "{{ShortRange}}", "itemId": "{{upgrade}}", "itemType": "upgrade", "deliverTime": "2026-01-01T13:00:00Z",
                  "deliverTimeNoVip": "2026-01-01T14:00:00Z", "timestamp": "2026-01-01T12:00:00Z" },
                { "itemId": "{{Unknown}}", "itemType": "upgrade" },
                { "itemId": "{{Unknown}}", "itemType": "pack" },
                { "itemId": "{{upgrade}}", "itemType": "hat" }
            ]
            """);
        var orders = Json.Read<UserProfile>(json)!.CreateLocal(run.Data).Orders.ToList();

        // Two of four orders survive: the upgrade whose part exists and the pack with a stored
        // offer. The unknown upgrade and the unknown item type are dropped.
        Assert.Equal(2, orders.Count);
        var part = Assert.IsType<TankData.Item.BuyablePartUpgrade>(orders[0].Buyable);
        Assert.Equal((TankData.PartName.Turret, 3, ShortRange), (part.PartName, part.Level, orders[0].UniqueId.ToString()));
        // The order counts as a VIP order: its delivery at 13:00 is an hour before the one without
        // VIP.
        Assert.Equal((Store.OrderState.PendingDelivery, true), (orders[0].State, orders[0].Vip));
        var offer = Assert.IsType<RemoteOfferData.Item>(orders[1].Buyable);
        // The unknown tank is skipped, and fuel for a full tank fills it up.
        Assert.Equal(["0/50", "True/0"], offer.Claimables.Select(claimable => claimable switch
        {
            CurrencyFactoryData.Item money => $"{money.SoftCurrency}/{money.HardCurrency}",
            EnergyFactoryData.Item fuel => $"{fuel.MaxOut}/{fuel.Energy}",
            _ => "?",
        }));
    }

    [Fact]
    public void DiscountsHoldForWhatPassesEveryFilter()
    {
        using var run = new SignedIn();
        var json = SignedIn.NewcomerJson();
        json["discountOffers"] = Json.Parse("""
            [{
                "startDate": "2026-01-01T00:00:00Z", "endDate": "2026-01-02T00:00:00Z",
                "discounts": [
                    { "value": 0.25, "filter": { "type": "powerup", "rarity": "Rare" } }, { "value": 0.1, "filter": { "type": "tank" } }
                ],
                "alerts": [{ "type": "chests", "discount": 0.3 }, { "type": "hats", "interstitial": { "title": { "en": "Sale" } } }]
            }]
            """);
        var discounts = Json.Read<UserProfile>(json)!.CreateLocal(run.Data).Discounts;
        // Prices start at 15 and round up after the discount: 15 × 0.75 = 11.25 gives 12, and 15 ×
        // 0.9 = 13.5 gives 14.
        int Price(Store.IBuyable buyable) => discounts.For(buyable)?.Apply(15) ?? 15;

        var cards = run.Data.PowerUpCards;
        Assert.Equal(12, Price(cards.First(card => card.CardRarity == PowerUpCardData.Rarity.Rare).CreateItem()));
        // The type matches but the rarity doesn't, so the full price stays: a filter holds only if
        // all its conditions do.
        Assert.Equal(15, Price(cards.First(card => card.CardRarity == PowerUpCardData.Rarity.Common).CreateItem()));
        Assert.Equal(14, Price(run.Data.Duroz[0].CreateItem()));
        // An alert type that the game doesn't know is kept as Custom.
        Assert.Equal(
            [Store.DiscountOffer.Type.Chest, Store.DiscountOffer.Type.Custom],
            discounts.ActiveOffer!.Alerts.Select(alert => alert.type));
        // Twelve hours bring the clock to the offer's end. The active offer has to be checked
        // before this.
        run.Pass(TimeSpan.FromHours(12));
        discounts.RemoveExpiredOffers();
        Assert.Empty(discounts.Offers);
    }

    [Fact]
    public void TheLastOfSeveralClansIsThePlayersOwn()
    {
        using var run = new SignedIn();
        var json = SignedIn.NewcomerJson();
        // The first and third entries share an id and count as one clan. That leaves two, with B
        // as the last and so the player's own.
        json["clans"] = Json.Parse($$"""
            {
                "approved": [
                    { "clanId": "{{ShortRange}}", "name": "A", "metadata": {} },
                    { "clanId": "{{HighExplosive}}", "name": "B", "level": 3, "metadata": { "score": 7 } },
                    { "clanId": "{{ShortRange}}", "name": "A again", "metadata": {} }
                ],
                "pendingInvites": [{ "clanId": "{{Unknown}}" }]
            }
            """);
        var record = Json.Read<UserProfile>(json)!;
        // The pending invite has an id but no name or metadata, which refuses the whole record.
        Assert.Throws<InvalidDataException>(() => record.Create(run.Data));

        // The same record converts once the invite is gone, so the failed attempt left it usable.
        record.clans!.pendingInvites = null;
        var clan = record.Create(run.Data).PlayerClan!;
        Assert.Equal(("B", 3, 7L, 2), (clan.Clan!.name, clan.Clan.levelInClan, clan.Clan.score, clan.Approved!.Count));
    }

    [Fact]
    public void ShowsThePrivateIdOnlyWhereItIsAskedFor()
    {
        using var run = new SignedIn();
        // Comes from a second reading of the same document, so it equals the id of the signed-in
        // player.
        var id = SignedIn.Newcomer().id.ToString();

        Assert.Contains(id, run.Profile.ToString());
        Assert.DoesNotContain(id, run.Profile.ToString("P"));
        Assert.Throws<FormatException>(() => run.Profile.ToString("X"));
        // The plain profile from Create leaves the id out by default, whereas the local one above
        // includes it.
        Assert.DoesNotContain(id, SignedIn.Newcomer().Create(App.UserProfileData).ToString());
    }
}
