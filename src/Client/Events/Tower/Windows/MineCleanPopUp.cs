using System.Collections;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Services.Ads;
using Duskroll.Shop;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using static Duskroll.Events.Tower.FortuneTowerManager;

namespace Duskroll.Events.Tower.Windows;

/// <summary>A climb in the fortune tower: the player picks a card on each floor, and may lose everything to a mine. The server holds the
/// state; this window only animates the change from one answer to the next.</summary>
public sealed partial class MineCleanPopUp : ProfileWindow
{
    private const string GuideKey = "MineCleanEnterState";

    /// <summary>How long the revealed cards stay, in seconds.</summary>
    private const float ReadingTime = 1;
    private const float SilenceTime = 0.35f;
    private const float SinkTime = 0.5f;

    private FortuneTower? _currentTowerState;
    private bool _isMoving;

    /// <summary>The running animation between two states.</summary>
    private Routine? _steps;

    private int _guideIndex = -1;

    public override UIScreen Screen => field ??= new SceneObject("Fortune tower's floors").Add(new UIScreen { Windows = { this } });

    private static int TopFloor => MineCleanWindow.TopFloor;

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    /// <summary>True when all floors are done.</summary>
    private bool IsDone => _currentTowerState is { currentRewards: null or { Count: 0 } };

    private bool IsDead => _currentTowerState is { status: FortuneTowerStatus_Death };

    private bool HasFound => _currentTowerState?.totalRewards is { } found && BundleItem.Of(found).Any();

    private int Cost => App.ActivityData.FortuneTowerDeathCost(FormerDeaths);

    private int FormerDeaths => (_currentTowerState?.deathCount ?? 1) - 1;

    /// <summary>The video that repairs the tank after the first mine of a climb; null when none is available.</summary>
    private AdsPlacementData? Video =>
        _currentTowerState is { deathCount: 1, adResurgence: true } && VideoOffer.Find("Tower Revival") is { } placement
            && AdsManager.CanShowVideo(placement, isCustom: false, needVideo: true) ? placement : null;

    public override void Show()
    {
        base.Show();
        App.PlayTowerMusic();
        if (App.UserProfile?.FortuneTowerData is { isInTower: true } state)
            SetUp(state, arrives: true);
    }

    public override void Dismiss()
    {
        base.Dismiss();
        _steps?.Stop();
        (_currentTowerState, _isMoving) = (null, false);
        TowerStage.Current?.End(this);
        App.PlayMenusMusic();
    }

    /// <summary>After a reconnect the profile has no state of the climb, and the server is asked for it.</summary>
    protected override void Refresh(LocalProfile profile)
    {
        _frame.Bar.ShowPlayer(profile);
        ShowSteps();
        if (_isMoving || Dismissing)
            return;
        if (!MineCleanWindow.IsThere)
            EndHere(Texts.TowerIsClosed);
        else if (profile.FortuneTowerData is not { } told)
            RefreshClimb();
        else if (!told.isInTower)
            EndHere(Texts.ClimbIsOver);
        else if (_currentTowerState is not { } state
            || (state.level, state.status, state.deathCount) != (told.level, told.status, told.deathCount))
            SetUp(told, arrives: false);
        else
            _currentTowerState = told;
    }

    /// <summary>Closes the window when the climb was ended elsewhere, or the tower has closed; the server sends its rewards by
    /// mail.</summary>
    private void EndHere(LocalizationKey why)
    {
        _isMoving = true;
        App.ShowMessage(why);
        _steps = StartRoutine(Close());
    }

    /// <summary>Shows a state of the climb. With <paramref name="arrives"/> the lift rides up the last floor first.</summary>
    private void SetUp(FortuneTower state, bool arrives)
    {
        _steps?.Stop();
        (_currentTowerState, _isMoving) = (state, false);
        _found.Show(state.totalRewards);
        _cards.SetUp(state);
        var rides = arrives && state.level > 1 && !IsDead && !IsDone;
        TowerStage.Current?.ShowLift(this, TopFloor, rides ? state.level - 1 : state.level);
        _floors.Show(rides ? state.level - 1 : state.level, TopFloor, isThere: true);
        if (IsDead)
            EnterInDeath(state.currentRewards!.FindIndex(static card => card.death));
        else if (rides)
            _steps = StartRoutine(MoveUp());
        else
            DealCards();
        ShowSteps();
    }

    /// <summary>Moves the lift to the next floor and deals its cards.</summary>
    private IEnumerator MoveUp()
    {
        _isMoving = true;
        var floor = _currentTowerState!.level;
        _cards.Active = false;
        ShowSteps();
        App.GarageAudio?.PlayMineCleanGoAhead(floor);
        TowerStage.Current?.Ride(floor);
        _floors.Show(floor, TopFloor);
        while (TowerStage.Current is { IsRiding: true })
            yield return null;
        _isMoving = false;
        _cards.SetUp(_currentTowerState);
        DealCards();
        ShowSteps();
    }

    private void DealCards()
    {
        _cards.Active = !IsDone;
        if (IsDone)
            return;
        _cards.FlyIn();
        if (Preferences.GetInt(GuideKey) == 0)
            ShowGuide();
    }

    private void TurnCard(int index)
    {
        if (!_isMoving && !IsDead)
            _steps = StartRoutine(UpadteFortuneTower(index));
    }

    private IEnumerator UpadteFortuneTower(int index)
    {
        var before = _currentTowerState!;
        var card = before.currentRewards![index];
        (_isMoving, _cards.IsOpen, _cards[index].IsAsking) = (true, false, true);
        App.GarageAudio?.PlayMineCleanCardTurn();
        ShowSteps();
        var request = App.UpadteFortuneTower(index);
        yield return request;
        (_isMoving, _cards[index].IsAsking) = (false, false);
        if (request.Outcome is not { } after)
        {
            // Without an answer the card may have been turned anyway, so the server's state is fetched.
            _cards.IsOpen = true;
            RefreshClimb();
            App.ShowWarningMessage(request.Failure == null ? Ui.Texts.TryAgain : Refusals.Describe(request.Failure));
            ShowSteps();
            yield break;
        }
        _isMoving = true;
        _currentTowerState = after;
        if (card.death)
        {
            _cards[index].TurnOver(isChosen: true);
            yield return Wait.Seconds(SilenceTime * 2);
            _isMoving = false;
            EnterInDeath(index);
            Analytics.SendFortuneEvent_Death(after, Cost);
            ShowSteps();
            yield break;
        }
        for (var i = 0; i < before.currentRewards.Count; i++)
            _cards[i].TurnOver(i == index);
        var mine = before.currentRewards.FindIndex(static other => other.death);
        (_title.Text, _note.Text) = (Texts.Safe, mine >= 0 && Math.Abs(mine - index) == 1 ? Texts.JustBeside
            : IsDone ? ""
            : Texts.LiftGoesUp.GetLocalized($"{after.level}"));
        Analytics.SendFortuneEvent_MoveToLevel(after);
        yield return Wait.Seconds(SilenceTime);
        _sparks.Position = new(
            _cards.Position.X + _cards[index].Position.X + (TowerCard.CardWidth / 2), _cards.Position.Y - (TowerCard.CardHeight / 2));
        _sparks.Play(26);
        yield return Wait.Seconds(ReadingTime);
        if (FoundThings.IndexOf(card) is var counter and >= 0 && BundleItem.Of(card).FirstOrDefault() is { } thing)
            FlyingGain.Show(_cards[index], thing.Picture, 5, _found[counter]);
        _found.Show(after.totalRewards);
        _cards.Sink();
        yield return Wait.Seconds(SinkTime);
        if (!IsDone)
        {
            yield return MoveUp();
            yield break;
        }
        _isMoving = false;
        (_cards.Active, _title.Text) = (false, "");
        App.GarageAudio?.PlayMineCleanCompleteAll();
        ShowSteps();
    }

    /// <summary>Shows the exploded tank and the mine, until the player has decided how to continue.</summary>
    private void EnterInDeath(int index)
    {
        App.GarageAudio?.PlayMineCleanExplode();
        TowerStage.Current?.BlowUp();
        _cards.Active = true;
        _cards.SetDimmed(true, index);
        _cards[index].LieOpen();
    }

    /// <summary>Repairs the tank for gold.</summary>
    private IEnumerator Recover()
    {
        var agreed = App.Store.ConfirmPurchase(() => Cost, Store.Currency.Hard, Texts.AskRepair);
        yield return agreed;
        if (!agreed.Valid)
            yield break;
        var price = agreed.Result!.Value;
        var request = Expect(App.ResurgenceFortuneTower(FortuneTower_Gold, price));
        yield return request;
        request.Demand();
        Analytics.SendFortuneEvent_Resurgence("Gold", price);
        GoOn(request.Result!);
    }

    /// <summary>Repairs the tank for a video.</summary>
    private IEnumerator RecoverWithAD()
    {
        if (Video is not { } placement)
            yield break;
        using var shown = App.ShowUnreportedVideo(placement, isCustom: false);
        yield return shown;
        if (!shown.Valid)
            yield break;
        var request = Expect(App.ResurgenceFortuneTower(FortuneTower_Ad, 0));
        yield return request;
        request.Demand();
        Analytics.SendFortuneEvent_Resurgence("Ad", 0);
        GoOn(request.Result!);
    }

    /// <summary>Continues on the same floor, without the mine's card.</summary>
    private void GoOn(FortuneTower state)
    {
        if (!this.Exists() || Dismissing)
            return;
        (_currentTowerState, _isMoving) = (state, false);
        // Before the sound, since dealing the cards stops all sounds.
        _cards.SetUp(state);
        App.GarageAudio?.PlayClaimUpgrade();
        TowerStage.Current?.Repair();
        ShowSteps();
    }

    private IEnumerator GiveUp()
    {
        var answer = AskPlayer(Texts.GiveUpTitle, Texts.GiveUpQuestion, Texts.GiveUp, isLoss: true);
        yield return answer;
        if (!answer.Result)
            yield break;
        var request = Expect(App.CompleteFortuneTower(FortuneTower_Abandon));
        yield return request;
        request.Demand();
        Analytics.SendFortuneEvent_Abandon();
        yield return Close();
    }

    /// <summary>Ends the climb and collects the rewards, of which the first floor has none.</summary>
    private IEnumerator Leave()
    {
        var state = _currentTowerState!;
        var isEmpty = state.level == 1;
        if (!IsDone)
        {
            var answer = AskPlayer(Texts.LeaveTitle, isEmpty ? Texts.LeaveWithout : Texts.LeaveWith, Texts.Leave, isLoss: isEmpty);
            yield return answer;
            if (!answer.Result)
                yield break;
        }
        var request = Expect(App.CompleteFortuneTower(isEmpty ? FortuneTower_Abandon : FortuneTower_Claim));
        yield return request;
        var crates = request.Demand()!.chestRewards;
        if (!isEmpty)
            Analytics.SendFortuneEvent_Complete(state, state.level == TopFloor);
        yield return Close();
        if (isEmpty || App.ScreenManager is not { } menus)
            yield break;
        var window = menus.Take<RewardsWindow>();
        if (state.level == TopFloor && App.ActivityData.fortuneTowerRewards?.finalRewards is { } prize)
            window.ShowTwice(prize, state.totalRewards ?? new(), crates, isWithDescription: false);
        else
            window.SetUp(state.totalRewards ?? new(), crates);
        window.Append();
    }

    /// <summary>Closes the window once the windows above it are closed.</summary>
    private IEnumerator Close()
    {
        while (this.Exists() && ActiveInScene && !Dismissing && App.ScreenManager?.IsOnTop(this) == false)
            yield return null;
        if (!Dismissing)
            BackIfOnTop();
    }

    /// <summary>Disables the cards during a request. After a failure the server's state is fetched.</summary>
    private Task<FortuneTower?> Expect(Task<FortuneTower?> request)
    {
        _isMoving = true;
        request.OnFinished((Task _) =>
        {
            if (request.Valid)
                return;
            _isMoving = false;
            RefreshClimb();
        });
        return request;
    }

    private ActionTask<bool> AskPlayer(string title, LocalizationKey question, string verb, bool isLoss)
    {
        var answer = new ActionTask<bool>();
        var things = _currentTowerState?.totalRewards is { } found
            ? BundleItem.Of(found).Select(static thing => $"{thing.Name} ×{thing.Amount}")
            : [];
        PopUp.Build().WithConfirmation(
            title, question.GetLocalized(things.Any() ? Wording.List(things) : Texts.Nothing),
            new PopUpButtonData(
                isLoss ? PopUpButtonData.StyleType.Loss : PopUpButtonData.StyleType.OK,
                () => answer.Complete(true),
                new PopUpStaticLabel(verb)), () => answer.Complete(false)).Show();
        return answer;
    }
}
