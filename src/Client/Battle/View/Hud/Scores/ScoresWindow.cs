using Duskroll.Battle.Entry;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Battle.View.Hud.Scores;

/// <summary>The scoreboard of a battle. Between two lives it also offers the way back, and after the last one to watch the
/// others.</summary>
public sealed partial class ScoresWindow : SlidingPanel
{
    private const float UsualOpenTime = 2;

    /// <summary>Seconds in which somebody whose tank was destroyed still presses to fire: the wreck burns, the offers slide in, and he has
    /// to see them.</summary>
    private const float FiringTime = 1.8f;

    private readonly Dictionary<short, ScorePlayerData> _data = [];
    private readonly List<ScorePlayerData> _blueScores = [];
    private readonly List<ScorePlayerData> _redScores = [];
    private readonly List<ScorePlayerData> _allScores = [];
    private ScorePlayerData? _localData;
    private bool _initialized;
    private bool _isTeams;
    private bool _timedOut;

    /// <summary>Seconds that it stays open at least. Each opening begins with the usual time.</summary>
    public float MinimumOpenTime { get; set; }

    /// <summary>Learns which row is the local player's.</summary>
    public BattleResultsWindow? ResultsWindow { get; set; }

    public ScoreTable Board { get; private set; } = null!;

    [Unused]
    public IReadOnlyList<BattleStatusPlayerInfo> StatusItems => Board.Rows;

    /// <summary>The player's tank is destroyed, and what comes next is chosen here.</summary>
    public bool IsBetweenLives => _respawnVisualObject.Active || _spectateVisualObject.Active;

    /// <summary>Of the screen's lower part, while it lies only there.</summary>
    public float CoveredHeight => IsOpen && IsBetweenLives ? StripHeight + (2 * StripEdge) : 0;

    /// <summary>The match is over: nobody is dimmed for being dead any more.</summary>
    public bool TimedOut
    {
        get => _timedOut;
        set
        {
            _timedOut = value;
            UpdateView();
        }
    }

    /// <summary>What coming back at once costs now; the first rank and battles against bots pay nothing.</summary>
    public static int RespawnCost =>
        App.NetworkManager.OfflineMode || App.UserProfile is null or { Rank.FreeEnergy: true } ? 0 : App.UserProfileData.InstantRespawnCost;

    public void Init()
    {
        if (_initialized || App.NetworkManager.GameRules is not { } rules)
            return;
        _isTeams = rules.IsTeams;
        Board.IsDivided = _teamScorePanel.Active = _isTeams;
        Board.IsByLife = !rules.CanRespawn;
        _initialized = true;
    }

    public void Setup(TankController tank) => _scoreWindowBottomPanelController.Setup(tank);

    /// <summary>Rows come in the order in which the scores do.</summary>
    public void UpdateScores(IReadOnlyList<PlayerScore>? scores)
    {
        if (scores == null)
            return;
        Init();
        UpdateData(scores);
        if (IsOpen)
            UpdateView();
    }

    public void UpdateTeamsScore(string allies, string enemies) =>
        (_battleStatusBlueTeamNumbers.Text, _battleStatusRedTeamNumbers.Text) = (allies, enemies);

    public override void Open()
    {
        MinimumOpenTime = UsualOpenTime;
        base.Open();
        UpdateView();
    }

    public void Refresh()
    {
        _playerHardCurrency.Number = App.UserProfile?.HardCurrency ?? 0;
        _scoreWindowBottomPanelController.Refresh();
    }

    public void SetRespawnVisualConfig(bool isRespawn)
    {
        (_respawnVisualObject.Active, _spectateVisualObject.Active) = (isRespawn, false);
        Arrange(isRespawn);
        _playerHardCurrency.Number = App.UserProfile?.HardCurrency ?? 0;
        Respawn.Offer(RespawnCost);
        _priceNote.Active = Respawn.IsPriceNew;
        _playerHardCurrency.Color = Color.White;
        ShowCloseButton(!isRespawn);
        _scoreWindowBottomPanelController.SetRespawnVisualConfig(isRespawn);
        if (isRespawn)
        {
            foreach (var offer in (IEnumerable<Button>)[Respawn, .. AmmoCards.Cards])
                offer.ShowAnew(FiringTime);
        }
    }

    public void SetSpectateWindowConfig()
    {
        _respawnVisualObject.Active = false;
        _spectateVisualObject.Active = true;
        Arrange(isBetweenLives: true);
        ShowCloseButton(false);
    }

    public void SetRespawnButtonInteractableState(bool interactable) => Respawn.Interactable = interactable;

    /// <summary>Whether a press beside the board closes it.</summary>
    public void ShowCloseButton(bool show) => _closebgButton.Active = show;

    public void OpenNoticePanel() => _noticeMessage.ShowMessage(Texts.NotEnoughGold, _noticePanel.Object);

    public void SetHardTextColor(Color color) => _playerHardCurrency.Color = color;

    public void SetLootValues(int soft, int hard, int score, int gas) =>
        (_playerLootSoftCurrency.Number, _playerLootHardCurrency.Number, _playerLootScore.Number, _playerLootGas.Number) =
            (soft, hard, score, gas);

    [Unused]
    public void OnPackPurchaseRequest(AmmoData ammo) => _scoreWindowBottomPanelController.OnPackPurchaseRequest(ammo);

    public void OnPackPurchaseConfirmation(PackItemData pack) => _scoreWindowBottomPanelController.OnPackPurchaseConfirmation(pack);

    public void OnPackPurchaseFail(PackItemData pack) => _scoreWindowBottomPanelController.OnPackPurchaseFail(pack);

    public override void FinishedClosing()
    {
        base.FinishedClosing();
        SetRespawnVisualConfig(false);
        foreach (var row in Board.Rows)
            row.ArrowImage.Active = false;
    }

    protected override bool Leaves(float openTime, bool asked) => asked && openTime >= MinimumOpenTime;

    private void UpdateData(IReadOnlyList<PlayerScore> scores)
    {
        _blueScores.Clear();
        _redScores.Clear();
        _allScores.Clear();
        for (var i = 0; i < scores.Count; i++)
        {
            if (FindEntry(scores[i].PlayerId) is not { } entry)
                continue;
            entry.Score = scores[i];
            _allScores.Add(entry);
        }
        // Only now the local player is known for sure.
        foreach (var entry in _allScores)
            (entry.Team == (_localData?.Team ?? GameTeam.None) ? _blueScores : _redScores).Add(entry);
    }

    /// <summary>Players stay known after they have left. After a lost connection their tanks are others, and the own one is told to be
    /// his a moment later.</summary>
    private ScorePlayerData? FindEntry(short id)
    {
        var (known, tank) = (_data.GetValueOrDefault(id), App.NetworkManager.TankControllerFromId(id));
        if (tank is not { UserProfile: not null } || (known?.Tank == tank && known.LocalPlayer == tank.IsLocalPlayer))
            return known;
        var entry = _data[id] = new ScorePlayerData(id, tank);
        if (entry.LocalPlayer)
            _localData = entry;
        return entry;
    }
}
