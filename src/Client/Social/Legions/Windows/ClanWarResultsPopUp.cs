using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Events;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

/// <summary>Result of a war. The bar runs to the final score, and a crate appears at each threshold that it passes.</summary>
public sealed partial class ClanWarResultsPopUp : Window
{
    private const float RunTime = 1.5f;
    private const float RestTime = 0.2f;

    private static readonly float[] _marks = [1 / 3f, 0.5f, 2 / 3f];
    private static readonly Parade.View _view = new(new(0, 2.3f, -15), new(0, 3, 0), 36);
    private static readonly (Vector2 Place, float Yaw)[] _places =
    [
        (new(-5, 1), 150), (new(-9.4f, 6), 150), (new(5, 1), 196), (new(9.6f, 6), 205),
    ];
    private static readonly Curve _run = Curve.Ease(0, 1, RunTime);

    private UserProfile.ClanWar? _war;
    private long _warLevel;
    private int _crateCount;
    private float _time;

    /// <summary>Its own screen, which replaces the current one.</summary>
    public override UIScreen Screen => field ??= new SceneObject("War's end").Add(new UIScreen { Windows = { this } });

    public static void Open()
    {
        if (App.ScreenManager is { } menus && App.ClanWar != null)
            menus.ShowScreen(menus.Take<ClanWarResultsPopUp>().Screen);
    }

    public override void Show()
    {
        base.Show();
        Setup();
        // Two of the best players of each legion.
        var fighters = ClanWarMemberCell.ClanWarMemberEntry.OfWar().ToLookup(static entry => entry.ClanId == App.ClanWar?.clanId);
        Parade.Current?.Show(
            _view,
            [.. fighters[true].Take(2).Concat(fighters[false].Take(2)).Zip(
                _places,
                static (entry, at) => new LegionTanks(entry.ClanBadgeBg, entry.ClanBadgePattern).Place(
                    App.Ranks.Get(entry.Member.rankId), entry.Member.publicId, at))]);
    }

    public override void Dismiss()
    {
        base.Dismiss();
        _crateCount = 0;
        Parade.Current?.End();
    }

    /// <summary>Shows the last war's result. Keeps the war itself, since the next one may be fetched while the window is open.</summary>
    public void Setup()
    {
        if (App.ClanWar is not { } war)
            return;
        var crates = App.ClanWarRewards?.chests ?? [];
        (_war, _warLevel, _crateCount, _time) =
            (war, WarTiers.Reached(war.ClanModifiedScore).level, Math.Min(crates.Count, _marks.Length), 0);
        ShowWar(war);
        ShowCrates(crates, 0);
        LegionRank.Ask(war.clanId, (rank, multiple) =>
        {
            ShowCrates(crates, multiple);
            ShowPlace(rank, multiple);
        });
        Run();
    }

    protected override void OnFrame()
    {
        if (_time > RunTime + RestTime)
            return;
        _time += Clock.UnscaledDelta;
        Run();
    }

    /// <summary>Shows the crates whose thresholds the bar has passed; at the end, all that can be collected.</summary>
    private void Run()
    {
        if (_war == null)
            return;
        var isOver = _time > RunTime + RestTime;
        var share = WarTiers.ShareOf(_war) * (isOver ? 1 : _run.At(MathF.Min(_time, RunTime)));
        ShowRun(share, isOver);
    }

    /// <summary>Without crates it only closes the window.</summary>
    private Task? ClaimRewards()
    {
        if (_crateCount == 0)
        {
            Back();
            return null;
        }
        var level = _warLevel;
        return App.ClaimClanWarRewards().Then(rewards => Claimed(rewards!, level));
    }

    /// <summary>Closes the window when the crates were collected and the answer was lost; they are opened without it.</summary>
    private void CloseWhenCollected()
    {
        if (_crateCount > 0 && !_claimButton.IsWaiting && App.ClanWarRewards is { chests.Count: 0 })
            Withdraw();
    }

    private void Claimed(ClanWarRewards rewards, long level)
    {
        Analytics.ClaimClanWarRewards(rewards, level);
        App.ClanWarRewards = null;
        BackIfOnTop();
        if (App.ScreenManager is { } menus)
        {
            var crates = menus.Take<ClanWarClaimRewardPopUp>();
            crates.Setup(rewards, level);
            crates.Append();
        }
        // Replaces the collected war by the current one.
        Host.Scenes.Find<ClanWarController>()?.UpdateClanWar();
    }
}
