/*
 * Plays a climb through a tower, one card per floor, with the whole state in Account.Tower. Start
 * takes the fee and draws the first floor; TurnCard then either adds a reward and moves up, or
 * marks a death that blocks further cards until Continue. Leave pays out what Finds lists, or
 * nothing when the climb is abandoned. RequireClimb guards these steps, so each is possible only
 * at its point of the climb.
 */
using Duskroll.Events.Tower;
using Duskroll.Players;
using Duskroll.Players.Records;
using static Duskroll.Events.Tower.FortuneTowerManager;

namespace Duskroll.LocalServer.Accounts.Parts;

/// <summary>The fortune tower. Except on safe floors, one of five cards is a mine, which takes all that was found, unless the player
/// continues for gold or an ad.</summary>
public sealed class TowerClimb(Player player) : PlayerPart(player)
{
    private const int CardsOnFloor = 5;

    private Metagame.FortuneTower TowerPlan =>
        Config.fortuneTower is { config: not null } plan ? plan : throw new Refusal("There is no tower");

    private int TopFloor => TowerPlan.config!.topLevel;

    public FortuneTower Show()
    {
        var tower = Account.Tower ??= new() { level = 1 };
        // Worked out anew on each call, since the stored tower may be from an earlier day.
        tower.isFree = Account.FreeClimb < Now.Date;
        return tower;
    }

    public FortuneTower Start(string type)
    {
        var tower = Show();
        if (tower.isInTower || User.totalBattles < BattlesNeeded)
            throw new Refusal("He can't enter the tower now");
        var fee = 0;
        if (type == FortuneTower_Free && tower.isFree)
            Account.FreeClimb = Now.Date;
        // The game may not know yet that a new day has begun, and then asks again.
        else if (type == FortuneTower_Gold && !tower.isFree)
            Player.PayGold(fee = Activities.FortuneTowerEntryFee);
        else
            throw new Refusal("He can't pay for it that way");
        // The old state is replaced only after the fee is settled, so a refused payment leaves it
        // as it was.
        Account.Tower = new()
        {
            level = 1, isInTower = true, adResurgence = true, totalRewards = new(), currentRewards = DrawFloor(1), currentCostGold = fee,
        };
        return Show();
    }

    public FortuneTower TurnCard(int index)
    {
        var tower = RequireClimb(isDead: false);
        // An index outside the floor gives null and is refused, as is every index once the top
        // floor's cards have been emptied.
        if (tower.currentRewards!.ElementAtOrDefault(index) is not { } card || IsClearedMine(card))
            throw new Refusal("There is no such card");
        // Level, cards and finds stay as they are, so that Continue can resume on the same floor.
        if (card.death)
        {
            tower.status = FortuneTowerStatus_Death;
            tower.deathCount++;
            return tower;
        }
        tower.totalRewards = LocalProfile.SumUp([tower.totalRewards!, card]);
        tower.status = FortuneTowerStatus_Normal;
        // There is no floor above the top.
        tower.currentRewards = tower.level == TopFloor ? [] : DrawFloor(++tower.level);
        return tower;
    }

    /// <summary>Continues after a mine, which is removed.</summary>
    public FortuneTower Continue(string type)
    {
        var tower = RequireClimb(isDead: true);
        if (type == FortuneTower_Ad)
        {
            // The ad helps only after the first death of a climb. Whoever pays gold for that one
            // can't use the ad for the second.
            if (tower.deathCount != 1 || !tower.adResurgence)
                throw new Refusal("A video doesn't help any more");
            Player.CountView(Data.AdsPlacements.First(placement => placement.Name == "Tower Revival").UniqueId, doublesBattle: false);
            tower.adResurgence = false;
        }
        else
        {
            // The price goes by earlier deaths: the first death asks for the cost at 0, the second
            // at 1.
            var price = Player.AskSales(sales => sales.FortuneTowerDeathCost(tower.deathCount - 1));
            Player.PayGold(price);
            tower.currentCostGold += price;
        }
        tower.status = FortuneTowerStatus_Resurgence;
        // An empty card takes the mine's place, so the other cards keep their indexes. TurnCard
        // refuses the empty one.
        tower.currentRewards![tower.currentRewards.FindIndex(static card => card.death)] = new();
        return tower;
    }

    /// <summary>Leaves the tower, with everything found or without.</summary>
    public FortuneTower Leave(string type)
    {
        // Null accepts a dead or a living player, so a climb can be abandoned at any point, but
        // finds can't be taken out after a mine.
        var tower = RequireClimb(isDead: type == FortuneTower_Abandon ? null : false);
        if (type != FortuneTower_Abandon)
        {
            // Finds reads Account.Tower, so the rewards must be granted before it is cleared.
            foreach (var (_, find) in Finds)
                Player.Grant(find);
        }
        Account.Tower = null;
        return Show();
    }

    /// <summary>What the player would get if he left now.</summary>
    public IEnumerable<(string Key, Email.Annex Gift)> Finds
    {
        // Runs only when enumerated. Promises hands it over even without a configured tower and
        // then doesn't read it, so TowerPlan isn't asked and can't throw.
        get
        {
            if (Account.Tower is not { isInTower: true, level: > 1, totalRewards: { } found } tower
                || tower.status == FortuneTowerStatus_Death)
                yield break;
            yield return ("found", found);
            // Reaching the top floor is enough for the final prize, before a card is turned there.
            if (tower.level == TopFloor && TowerPlan.rewards?.finalRewards is { } prize)
                yield return ("top", prize);
        }
    }

    private FortuneTower RequireClimb(bool? isDead) =>
        Show() is { isInTower: true } tower && (isDead == null || tower.status == FortuneTowerStatus_Death == isDead)
            ? tower
            : throw new Refusal("He is at another point of the tower");

    /// <summary>Draws a floor's cards, all different.</summary>
    private List<Email.Annex> DrawFloor(int floor)
    {
        var (isSafe, isRichest) = (TowerPlan.config!.IsRich(floor), TowerPlan.config.IsRichest(floor));
        // The copy lets drawn cards be removed without emptying the shared table.
        var choice = (isRichest ? Server.LootTables.topFloor : isSafe ? Server.LootTables.safeFloors : Server.LootTables.floors).ToList();
        var cards = new List<Email.Annex>();
        // Four rewards are drawn on a floor with a mine, five on a safe one. The table needs at
        // least that many entries.
        while (cards.Count < CardsOnFloor - (isSafe ? 0 : 1))
        {
            var card = choice[Player.DrawIndex(choice.ConvertAll(static card => card.weight))];
            choice.Remove(card);
            cards.Add(card.rewards);
        }
        // With four cards in the list, positions 0 to 4 are valid, so the mine can also come last.
        if (!isSafe)
            cards.Insert(Random.Shared.Next(CardsOnFloor), new() { death = true });
        return cards;
    }
}
