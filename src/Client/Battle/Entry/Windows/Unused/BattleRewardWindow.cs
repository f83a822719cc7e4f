/*
 * Gathers the figures of a battle and then plays them back as an animation. LeveledUp has to come
 * before Init, because Init picks the range of the level meter by that flag, and Init and
 * SetReward have to come before Show, which hands the amounts to the counters. Show also starts
 * CountLevel, which moves the meter by one battle and goes on to the level-up and rank-up
 * displays. A click on the background runs FinishCounters, which stops that sequence and jumps to
 * the final values.
 */
using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Career;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows.Unused;

/// <summary>Short results of a battle: statistics, six rewards that count up, and the level.</summary>
public sealed class BattleRewardWindow : Window
{
    /// <summary>
    /// Has to be at least FadeFrom plus one second, or the icon is hidden before its fade is
    /// complete.
    /// </summary>
    private const float LevelUpTime = 2.5f;
    private const float FadeFrom = 1.5f;

    private readonly RankUpWindow _rankUpWindow = new() { Active = false };
    /// <summary>
    /// The order matters: Init fills these by index, the first six from whole counts and the last
    /// two from formatted values.
    /// </summary>
    private readonly Fact[] _facts =
    [
        new(Texts.Kills), new(Texts.Deaths), new(Texts.Combos), new(Texts.OneShot), new(Texts.Revenges), new(Texts.PickedUp),
        new(Texts.Accuracy), new(Texts.Distance),
    ];
    /// <summary>
    /// SetReward fills indexes 1 to 5 and Show fills index 0, so a reordered entry would show
    /// another reward's amount.
    /// </summary>
    private readonly Gain[] _gains =
    [
        new("scores", Texts.Score), new("gold", Texts.Gold), new("fuel", Texts.Fuel), new("silver", Texts.Loot),
        new("silver", Texts.LeaguePay), new("silver", Texts.Together),
    ];
    private readonly Label _currentLeague = new(Look.Strong) { Anchor = Anchor.TopRight, Position = new(-40, -34), Wraps = false };
    private readonly Meter _levelSlider = new() { Anchor = Anchor.Fill };
    private readonly Label _nextLevel = new(Look.Strong) { Anchor = Anchor.BottomRight, Position = new(-40, 62), Wraps = false };
    private readonly Image _rewardLevelUp = new(Icons.Get("fuel"))
    {
        Anchor = Anchor.BottomLeft, Position = new(30, 14), Size = new(84), Fill = ImageFill.ToTop, Active = false, StopsPointer = false,
    };
    /// <summary>
    /// A running sum of the battle's score and the score pickups, so Init and SetReward may come in
    /// either order.
    /// </summary>
    private int _nScore;
    private bool _leveledUp;
    private bool _rankedUp;
    /// <summary>
    /// The points at which the meter is empty and full. The defaults of 0 and 1 keep the division
    /// in ShowLevel valid when Init finds no profile.
    /// </summary>
    private float _from;
    private float _to = 1;

    public void Init(BattleStats stats)
    {
        int[] counts = [stats.Kills, stats.Deaths, stats.Combos, stats.OneShotKills, stats.RevengeKills, stats.TotalPacks];
        for (var i = 0; i < counts.Length; i++)
            _facts[i].Number.Text = $"{counts[i]}";
        (_facts[6].Number.Text, _facts[7].Number.Text) =
            (Wording.Percent(stats.Accuracy, "F1"), Players.Texts.Kilometres.GetLocalized($"{stats.DistanceDriven / 1000:F1}"));
        _nScore += stats.Score;
        if (App.UserProfile is not { } player)
            return;
        // After a level-up the label names the level just reached, because the meter fills up to
        // that one first. At the top level the text for the maximum wins in both cases. Without a
        // next level the upper end becomes int.MaxValue, which leaves the meter almost empty.
        _nextLevel.Text = player.NextLevel == null ? Texts.Max : (_leveledUp ? player.PlayerLevel : player.NextLevel).Title;
        (_from, _to) = _leveledUp
            ? ((player.PreviousLevel?.BattlesNeeded
                ?? 0) * PlayerLevelData.PointsOfBattle, player.PlayerLevel.BattlesNeeded * PlayerLevelData.PointsOfBattle)
            : (player.PlayerLevel.BattlesNeeded
                * PlayerLevelData.PointsOfBattle, player.NextLevel?.BattlesNeeded * PlayerLevelData.PointsOfBattle ?? (float)int.MaxValue);
        // The profile already counts this battle, so one is subtracted to start the meter where it
        // stood before.
        ShowLevel((player.Stats.Battles - 1) * PlayerLevelData.PointsOfBattle);
    }

    /// <summary>Pickups add to the score.</summary>
    public void SetReward(int softCurrencyReward, int hardCurrencyReward, int nSoftPacks, int nHardPacks, int nGasPacks, int nScorePacks)
    {
        // Silver is split over three entries: with a reward of 300 and 50 from pickups, they show
        // 50, 300 and 350.
        _nScore += nScorePacks;
        (_gains[1].Amount, _gains[2].Amount, _gains[3].Amount, _gains[4].Amount, _gains[5].Amount) =
            (hardCurrencyReward + nHardPacks, nGasPacks, nSoftPacks, softCurrencyReward, softCurrencyReward + nSoftPacks);
    }

    public void LeveledUp() => _leveledUp = true;

    public void RankedUp() => _rankedUp = true;

    public override void Show()
    {
        base.Show();
        // Set only here, when both parts of the score have been added.
        _gains[0].Amount = _nScore;
        foreach (var gain in _gains)
        {
            gain.Counter.Value = gain.Amount;
            gain.Counter.CountUp();
        }
        _currentLeague.Text = App.UserProfile?.League?.Title ?? "";
        StartRoutine(CountLevel());
    }

    /// <summary>Skips the animations.</summary>
    public void FinishCounters()
    {
        // Stops CountLevel first, which would otherwise go on moving the meter over the values set
        // below.
        StopRoutines();
        foreach (var gain in _gains)
            gain.Counter.Finish();
        // The routine clears this flag when it ends, so a click after it has played only sets the
        // meter.
        if (_leveledUp)
            StartRoutine(ShowLevelUpWindow());
        else if (App.UserProfile is { } player)
            ShowLevel(player.Stats.Battles * PlayerLevelData.PointsOfBattle);
    }

    protected override void Build()
    {
        CoversGround = true;
        Children =
        [
            new Button(new ButtonStyle(new(Color.Clear), Look.Ink))
            {
                Anchor = Anchor.Fill, Margins = new(-400), Shines = false, Clicked = FinishCounters,
            },
            new Panel(Look.Window)
            {
                Size = new(1240, 760), Children =
                [
                    new Heading(Battle.Texts.BattleOver), _currentLeague,
                    new GridLayout
                    {
                        Anchor = Anchor.TopLeft, Position = new(40, -130), Size = new(420, 420), CellSize = new(200, 84),
                        Spacing = new(10, 16), Columns = 2, Children = _facts,
                    },
                    new GridLayout
                    {
                        Anchor = Anchor.TopRight, Position = new(-40, -130), Size = new(700, 420), CellSize = new(340, 124),
                        Spacing = new(16), Columns = 2, Children = _gains,
                    },
                    new Widget { Anchor = Anchor.BottomEdge, Margins = new(40, 0, 40, 110), Height = 18, Children = [_levelSlider] },
                    _nextLevel, _rewardLevelUp,
                ],
            },
            _rankUpWindow,
        ];
    }

    /// <summary>
    /// With levels at 10 and 20 battles, the 15th battle moves the meter from 0.4 to 0.5; the
    /// points per battle cancel out. Clamping covers points outside the level's range.
    /// </summary>
    private void ShowLevel(float points) => _levelSlider.Value = Maths.Clamp01((points - _from) / (_to - _from));

    private IEnumerator CountLevel()
    {
        var end = (App.UserProfile?.Stats.Battles ?? 0) * PlayerLevelData.PointsOfBattle;
        for (var time = 0f; time < 1; time += Clock.Delta)
        {
            // Takes one second and moves in whole points, from the total before this battle to the
            // total after it.
            ShowLevel(MathF.Truncate(Maths.Lerp(end - PlayerLevelData.PointsOfBattle, end, time)));
            yield return null;
        }
        // The loop ends without reaching a time of exactly 1, so the final value is set
        // separately.
        ShowLevel(end);
        if (_leveledUp)
            yield return ShowLevelUpWindow();
        if (_rankedUp && App.UserProfile is { } player)
            yield return _rankUpWindow.Celebrate(App.Ranks.GetPrev(player.Rank), player.Rank);
        // Keeps a later Show from celebrating the same rank again.
        _rankedUp = false;
    }

    /// <summary>A new level refills the fuel.</summary>
    private IEnumerator ShowLevelUpWindow()
    {
        // The meter was full for the level just completed; the new one starts empty and leads to
        // the level after it.
        _levelSlider.Value = 0;
        _nextLevel.Text = App.UserProfile?.NextLevel?.Title ?? Texts.Max;
        _rewardLevelUp.Active = true;
        for (var time = 0f; time < LevelUpTime; time += Clock.Delta)
        {
            _rewardLevelUp.FillAmount = Maths.Clamp01(time);
            // The icon fills during the first second, stays opaque until 1.5 seconds, is at half
            // alpha at 2 and gone at 2.5.
            _rewardLevelUp.Alpha = 1 - Maths.Clamp01(time - FadeFrom);
            yield return null;
        }
        (_leveledUp, _rewardLevelUp.Active) = (false, false);
    }

    /// <summary>A reward with its amount.</summary>
    private sealed class Gain : Panel
    {
        public Gain(string icon, string word) : base(Look.Plate)
        {
            Counter = new Counter(Look.Value with { Size = 46, Weight = 800 })
            {
                Anchor = Anchor.TopLeft, Position = new(96, -18), Wraps = false,
            };
            Children =
            [
                new Image(Icons.Get(icon)) { Anchor = Anchor.Left, Position = new(22, 0), Size = new(56), StopsPointer = false },
                Counter, new Label(word, Look.Small) { Anchor = Anchor.BottomLeft, Position = new(96, 16), Wraps = false },
            ];
        }

        public Counter Counter { get; }

        /// <summary>
        /// Holds the final amount until Show passes it to the counter, so setting it alone changes
        /// nothing on screen.
        /// </summary>
        public int Amount { get; set; }
    }
}
