/*
 * Loads the veteran's document into the client and compares the resulting profile with the same
 * document, so that an entry lost on the way shows as a smaller count.
 */
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Tests.Players;

/// <summary>The player profiles that are part of the content.</summary>
public sealed class InstalledPlayersTests : IDisposable
{
    private readonly SignedIn _run = new(filled: false);

    /// <summary>
    /// The test framework calls this after the test, which ends the run.
    /// </summary>
    public void Dispose() => _run.Dispose();

    /// <summary>Unknown ids in a profile would be skipped without an error.</summary>
    [Fact]
    public void TheVeteranOwnsAllThatHisDocumentTells()
    {
        var document = Json.Read<UserProfile>(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "veteran.json")))!;
        App.InitializeUserProfile(document);
        var profile = App.UserProfile!;
        Assert.Equal(document.duroz!.Count, profile.Inventory.OfType<TankData.Item>().Count());
        Assert.Equal(document.decals!.Count + document.patterns!.Count, profile.Inventory.OfType<TankCustomsData.Item>().Count());
        Assert.Equal(document.medals!.Count, profile.Medals!.Count);
        Assert.Equal(document.pendingOrders!.Count, profile.Orders.Count);
        Assert.Equal(document.tokenCollection!.Count, profile.TankToken!.Count);
        Assert.Equal((document.levelId, document.rankId), (profile.PlayerLevel.UniqueId, profile.Rank.UniqueId));
        // The document states rank and level outright, and they must also be what the content
        // yields for its score and battles. Changing the thresholds or the totals means changing
        // the ids too.
        Assert.Equal(profile.Rank, _run.Data.Ranks.GetByScore(document.totalScore));
        Assert.Equal(profile.PlayerLevel, _run.Data.PlayerLevels.GetByBattles(document.totalBattles));
        Assert.All(profile.EquippedAmmoDatas!, Assert.NotNull);
        Assert.All(profile.BattleDeck!, Assert.NotNull);
        Assert.True(profile.HasVip);
        // This number is fixed here and not read from the document, so it must follow any change
        // to the veteran's crates.
        Assert.Equal(3, profile.ChestSlots!.CountOccupied);
    }
}
