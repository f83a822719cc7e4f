/*
 * Checks that a bundle of rewards reaches the player's eyes completely, whatever it contains.
 * `AnnexRewardsController` turns an `Email.Annex` into a row of cells, and the first test reads
 * their texts and reuses them. A second test goes through the bundle's fields by reflection, so
 * that a newly added field is covered without a change here or fails loudly. The others check that
 * the tower has a counter for each find on its cards, and that a crate's contents convert into an
 * equal bundle.
 */
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events.Tower.Windows;
using Duskroll.Events.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Tests.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Crates;

/// <summary>How the windows show a bundle of rewards.</summary>
public sealed class BundleTests : WindowTest
{
    [Fact]
    public void ABundleIsShownThingByThing()
    {
        var data = App.UserProfileData;
        var (paint, week, crate) = (data.TankPatterns[0], App.UnlimitedEnergyPacks[2], App.Chests[0]);
        // The same paint occurs three times among the patterns, next to an id that belongs to
        // nothing. The two ammo entries are alike.
        var bundle = new Email.Annex
        {
            softCurrency = 1500, score = 20, vipDays = 3,
            patterns = [paint.UniqueId, UniqueId.Generate(), paint.UniqueId, paint.UniqueId],
            unlimitedEnergies = [week.UniqueId, week.UniqueId],
            chests = [crate.UniqueId],
            duroz = [data.Duroz[3].UniqueId],
            ammos = [new() { id = data.Ammo[1].UniqueId, amount = 5 }, new() { id = data.Ammo[1].UniqueId, amount = 5 }],
        };
        var row = new AnnexRewardsController();
        Host.Scenes.Current.Add(row);
        // Repeated ids share one cell with their count, so the paint gives a 3, and the unknown id
        // gives no cell at all. The ammo entries stay apart as two cells of 5. The other 3 stands
        // for the VIP days, and the last cell is the score.
        Assert.Equal(
            [$"{1500:N0}", "5", "5", "3", "2", "1", "3", data.Duroz[3].Title, "20"],
            row.CreatItem(bundle).Select(cell => cell.titleOrNumber));
        // Cell 4 holds the two energy packs. Without names it has to tell the duration itself,
        // followed by the count.
        Assert.Equal($"{Utils.FormatTimeSpanShortestTimeLeft(week.Duration)} x 2", row.CreatItem(bundle, showName: false)[4].titleOrNumber);
        // Tank parts and store points have no cell, which is why the next test leaves them out.
        Assert.Empty(row.CreatItem(new() { tankParts = { [data.Duroz[3].UniqueId] = new() }, storePoint = 4 }));

        // Cells are reused, and must not keep the former reward's description.
        row.Clear();
        var cell = Assert.Single(row.CreatItem(new() { hardCurrency = 1 }, isWithDescription: true));
        cell.ShowDescription();
        Assert.Contains(cell.GetAllBelow<Label>(), static label => label.Text == Duskroll.Ui.Texts.AboutGold);
        row.Clear();
        row.CreatItem(new() { hardCurrency = 1 }, showName: false);
        // `cell` is still the one from before the clearing. All of its labels are joined, inactive
        // ones included, so a leftover in any of them would spoil the lone "1".
        Assert.Equal("1", string.Concat(cell.GetAllBelow<Label>(inactive: true).Select(static label => label.Text)));

        // Filled directly, a cell puts an "x" before the amount, unlike the cells of a row.
        AnnexRewardsController.SetUpItem(cell, new() { softCurrency = 1500 }, isWithDescription: false, rarity: -1);
        Assert.Equal($"x{1500:N0}", cell.titleOrNumber);
    }

    /// <summary>Each reward field of the bundle has to be summed up, granted and shown, or players get something that no window
    /// shows.</summary>
    [Fact]
    public void EachKindOfRewardIsShownAndAddedUp()
    {
        // Fields that are not expected to be shown. A field added to the bundle is tested unless
        // it is named here.
        string[] noRewards = ["tankParts", "rarity", "death", "extraCheckin", "militaryMerit", "storePoint"];
        var (data, faults) = (App.UserProfileData, new List<string>());
        // The type of a field doesn't tell which kind of id it takes. One id of each kind goes
        // into every such list, so each field finds its own among them.
        List<UniqueId> ids =
        [
            data.TankPatterns[0].UniqueId, data.TankDecals[0].UniqueId, App.UnlimitedEnergyPacks[0].UniqueId, App.Chests[0].UniqueId,
            data.Duroz[3].UniqueId,
        ];
        foreach (var field in typeof(Email.Annex).GetFields().Where(field => !noRewards.Contains(field.Name)))
        {
            // A fresh bundle for each field, so that the checks below can succeed only through
            // that field.
            var (bundle, card) = (new Email.Annex(), data.PowerUpCards[0].UniqueId);
            // The choice goes by the field's present value, since its default already shows its
            // type. A field that starts as null matches no type and ends in the exception, like
            // one of an unknown type.
            field.SetValue(bundle, field.GetValue(bundle) switch
            {
                int => 5,
                List<UniqueId> => ids,
                List<TokenReward> => new List<TokenReward> { new() { id = data.TankTokenDatas[0].UniqueId, amount = 5 } },
                List<Email.EmailPowerUpAndAmmo> => new List<Email.EmailPowerUpAndAmmo> { new() { id = data.Ammo[1].UniqueId, amount = 5 } },
                Dictionary<UniqueId, Email.EmailPowerUpAndAmmo> cards => cards.Append(new(card, new() { id = card, amount = 5 }))
                    .ToDictionary(),
                _ => throw new NotSupportedException($"Give {field.Name} a value here"),
            });
            if (!BundleItem.Of(bundle).Any())
                faults.Add($"{field.Name} isn't shown");
            if (SevenDayCheckIn.GetTitleAndImage(bundle) is not { Image: not null, TitleOrNumber.Length: > 0 })
                faults.Add($"{field.Name} has no face");
            // Summing up a single bundle has to give it back unchanged. A field that the sum
            // forgets is missing from the JSON text.
            if (Json.Text(LocalProfile.SumUp([bundle])) != Json.Text(bundle))
                faults.Add($"{field.Name} isn't added up");
            if (!bundle.HasRewards)
                faults.Add($"{field.Name} counts as nothing");
        }
        // Faults are gathered instead of failing at the first, so one run names each field that
        // was forgotten.
        Assert.Equal([], faults);
    }

    /// <summary>The tower counts the finds of a climb by kind, and has counters for those that its cards may hold.</summary>
    [Fact]
    public void EachFindOfTheTowerHasItsCounter() => Assert.All(
        Server.LootTables.floors.Concat(Server.LootTables.safeFloors).Concat(Server.LootTables.topFloor),
        static card => Assert.True(FoundThings.IndexOf(card.rewards) >= 0, Json.Text(card.rewards)));

    [Fact]
    public void APackIsShownAsTheBundleThatItBrings()
    {
        var card = Data.Cards[0];
        // The same card comes in two lots, which must be merged: 2 + 3 = 5 under one key.
        var pack = SignedInPack(
            new PowerUpCardFactoryData.InventoryPack(card, 2), new PowerUpCardFactoryData.InventoryPack(card, 3),
            Data.Patterns[0].CreateItem(), Data.UnlimitedEnergyPacks[0].CreateItem());
        var bundle = AnnexRewardsController.ConvertRewards(pack);
        Assert.Equal(5, bundle.powerUpCards[card.UniqueId].amount);
        Assert.Equal(
            (Data.Patterns[0].UniqueId, Data.UnlimitedEnergyPacks[0].UniqueId),
            (bundle.patterns.Single(), bundle.unlimitedEnergies.Single()));

        // Builds the crate's item with given contents, so the test knows exactly what the
        // conversion has to bring.
        static ChestData.Item SignedInPack(params Duskroll.Shop.Store.IClaimable[] contents) =>
            new(App.Chests[0]) { Claimables = contents };
    }
}
