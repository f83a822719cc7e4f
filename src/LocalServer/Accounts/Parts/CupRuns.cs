using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts.Parts;

/// <summary>The player's runs through the cups. A run is entered, lasts until so many wins or losses, and then pays.</summary>
public sealed class CupRuns(Player player) : PlayerPart(player)
{
    /// <summary>The game reads this as "too few wins". Also the answer for a run that was collected already.</summary>
    private const string NothingWon = "not_enough_wins";

    /// <summary>Begins a run. The first is free, and another one after each waiting time; in between, a run costs gold.</summary>
    public UserTournament Enter(UniqueId id)
    {
        var (cup, entry) = (Require(id), Find(id));
        if (entry is { isInTournament: true } or { pendingAcknowledgeEnd: true })
            throw new Refusal("His last run in this cup isn't over");
        if (cup.RequiredTournament?.Medal is { } medal && !Player.Medals.Contains(medal.UniqueId))
            throw new Refusal("He lacks the medal of the cup before");
        if (!Player.Tanks.Exists(tank => Data.Tanks.Get(tank.tankId)?.Tier == cup.Tier))
            throw new Refusal("He has no tank for this cup");
        if (entry == null)
            Account.Cups.Add(entry = new() { playerPublicId = User.publicId, tournamentId = id });
        if (entry.lastFreeTournamentPlayedDate is { } last && Now < last + cup.FreeWaitTime - Player.Grace)
            Player.PayGold(cup.GetEntryPrice(entry.timesWonBeforeFreeEntry));
        else
            (entry.lastFreeTournamentPlayedDate, entry.timesWonBeforeFreeEntry) = (Now, 0);
        (entry.currentWins, entry.currentLoses, entry.matchesStarted, entry.isInTournament) = (0, 0, 0, true);
        // Battles that still run belong to the former run.
        foreach (var battle in Account.BattleCosts.Values.Where(battle => battle.Cup == id))
            battle.IsCounted = true;
        return entry;
    }

    /// <summary>Refuses the player unless he can fight the cup's next battle.</summary>
    public void RequireRun(TournamentData cup)
    {
        if (Find(cup.UniqueId) is { pendingAcknowledgeEnd: true })
            throw new Refusal("His run in this cup is over", payload: (int)HandlerErrorCode.CupIsOver);
        if (Find(cup.UniqueId) is not { isInTournament: true })
            throw new Refusal("He has not entered this cup");
        if (Data.Tanks.Get(User.activeTankId)?.Tier != cup.Tier)
            throw new Refusal("His tank isn't let in");
    }

    /// <summary>Pays a finished run, once.</summary>
    public ChestRewards Collect(UniqueId id)
    {
        if (Find(id) is not { pendingAcknowledgeEnd: true } entry || Data.Tournaments.Get(id) is not { } cup)
            return new() { error = NothingWon };
        entry.pendingAcknowledgeEnd = false;
        if (entry.currentWins < cup.MinWins)
            return new() { error = NothingWon };
        var isComplete = entry.currentWins >= cup.WinsNeeded;
        var rewards = new ChestRewards
        {
            softCurrency = isComplete ? cup.RewardSoft : cup.MinRewardSoft,
            cards = Player.DrawCards(isComplete ? cup.RewardCards : cup.MinRewardCards),
            specialPrizes = new() { patternDecal = [], unlimitedEnergy = [], ammo = [], tokens = [] },
        };
        Player.Gain(rewards);
        Player.Granted.Add(new()
        {
            softCurrency = rewards.softCurrency,
            powerUpCards = rewards.cards!.ToDictionary(static card => card.Key, static card => new Email.EmailPowerUpAndAmmo
            {
                id = card.Key, amount = card.Value.amount,
            }),
        });
        if (isComplete)
            Player.AddMedal(cup.Medal);
        return rewards;
    }

    /// <summary>Counts battles that the player has left for good as lost, before his next one begins. One that he has seen to its end
    /// counts when its room reports it.</summary>
    public void LoseLeftBattles()
    {
        foreach (var battle in Account.BattleCosts.Values.Where(static battle => battle is { Used.MayComeBack: false, IsCounted: false }))
        {
            battle.IsCounted = true;
            Count(battle.Cup, isWon: false);
        }
    }

    public void Count(UniqueId? id, bool isWon)
    {
        if (id is not { } fought || Find(fought) is not { isInTournament: true } entry || Data.Tournaments.Get(fought) is not { } cup)
            return;
        entry.matchesStarted++;
        if (isWon)
            entry.currentWins++;
        else
            entry.currentLoses++;
        if (entry.currentWins < cup.WinsNeeded && entry.currentLoses < cup.MaxLoses)
            return;
        (entry.isInTournament, entry.pendingAcknowledgeEnd) = (false, true);
        if (entry.currentWins >= cup.WinsNeeded)
            entry.timesWonBeforeFreeEntry++;
    }

    private UserTournament? Find(UniqueId id) => Account.Cups.Find(entry => entry.tournamentId == id);

    public TournamentData Require(UniqueId id) =>
        Data.Tournaments.Get(id) ?? throw new Refusal("There is no such cup", payload: (int)HandlerErrorCode.TournamentNotFound);
}
