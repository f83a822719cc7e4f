/*
 * Shows the state of a mission in a panel and animates its progress bar. Setup puts a changed
 * state into a queue; OnFrame takes one out when no animation is running, and SetupUI makes it the
 * shown Data, fills the texts through Describe and moves the bar. The list of contributors and the
 * notice for players who don't contribute yet skip the queue: each Setup refreshes them from the
 * current profile. ShowButton and Press both decide by Data whether the button collects the reward
 * or calls OnPressClanMissionInfo, so Data has to be set before the button is refreshed.
 */
using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Players;
using Duskroll.Social.Legions;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

/// <summary>The legion's weekly mission: its goal, its progress and the best contributors.</summary>
public sealed class ClanMissionListItem : Panel
{
    /// <summary>
    /// Height for which the lower rows are laid out. Their container keeps this height and hangs on
    /// the bottom edge, so the rows stay in place when the panel is taller.
    /// </summary>
    private const float UsualHeight = 894;
    /// <summary>
    /// Space that Paint leaves free under the picture. It has to match the rows below, whose
    /// positions are fixed numbers.
    /// </summary>
    private const float BelowPicture = 454;
    private const int LevelsShown = 5;
    private const float FillTime = 0.6f;

    private static readonly Picture _photo = new("events/legion-mission") { PointsAhead = true };
    private static readonly PanelStyle _shade = new(Look.Steel.Fade(0), Look.Steel);

    /// <summary>
    /// States waiting for their turn. Setup adds none that equals the shown state or one already
    /// waiting.
    /// </summary>
    private readonly Queue<ClanMissionHelper.UIData> _queuedDatas = [];
    private readonly BadgeItemUI _badge = new(72) { Anchor = Anchor.TopLeft, Position = new(26, -24) };
    private readonly Label _clan = new(Look.Strong with { Weight = 700, Color = Look.Gold })
    {
        Anchor = Anchor.TopLeft, Position = new(106, -28), Size = new(420, 34), HasMarkup = false, Wraps = false,
    };
    private readonly Label _missionLevel = new(Look.Small with { Size = 21, Color = Look.Ink })
    {
        Anchor = Anchor.TopLeft, Position = new(106, -60), Size = new(420, 28), Wraps = false,
    };
    private readonly TimeChip _timeLeft = new() { Anchor = Anchor.TopRight, Position = new(-30, -30) };
    private readonly Label _description = new(
        Look.Title with { Size = 44, Weight = 800, Spacing = 0, Capitals = false, Shadow = new(0, 3) })
    {
        Anchor = Anchor.TopEdge, Margins = new(30, 392, 30, 0), Height = 58, Wraps = false,
    };
    private readonly Countdown _contributesIn = new(Look.Strong with { Size = 22, Color = Look.AmberLight })
    {
        Anchor = Anchor.Fill, Margins = new(20, 4), Words = Texts.CountsFrom,
    };
    /// <summary>
    /// Lies over the lower part of the picture and stays hidden until Setup finds a profile that
    /// doesn't contribute.
    /// </summary>
    private readonly Panel _notContributingPanel = new(Look.Field)
    {
        Anchor = Anchor.TopEdge, Margins = new(30, 300, 30, 0), Height = 76, Active = false, StopsPointer = false,
    };
    private readonly Meter _progressBar = new() { Anchor = Anchor.TopEdge, Margins = new(30, 472, 30, 0), Height = 22 };
    private readonly Label _currentProgress = new(Look.Value with { Size = 26 })
    {
        Anchor = Anchor.TopLeft, Position = new(30, -502), Size = new(200, 36), Wraps = false,
    };
    private readonly Label _toGo = new(Look.Note)
    {
        Anchor = Anchor.Top, Position = new(0, -500), Size = new(500, 50), Align = Anchor.Top,
    };
    private readonly Label _finalProgress = new(Look.Value with { Size = 26, Color = Look.Muted })
    {
        Anchor = Anchor.TopRight, Position = new(-30, -502), Size = new(200, 36), Align = Anchor.Right, Wraps = false,
    };
    /// <summary>
    /// Cells are 122 wide at a distance of 134, which leaves gaps of 12. The fifth starts at 566
    /// and ends at 688, within the panel's width of 720.
    /// </summary>
    private readonly LevelCell[] _levels =
    [
        .. Enumerable.Range(0, LevelsShown)
            .Select(static i => new LevelCell { Anchor = Anchor.TopLeft, Position = new(30 + (i * 134), -560) }),
    ];
    private readonly BestMember[] _best =
    [
        .. Enumerable.Range(0, 3)
            .Select(static i => new BestMember { Anchor = Anchor.TopLeft, Position = new(42, -740 - (i * 34)), Size = new(384, 34) }),
    ];
    private readonly SmallButton _collectButton = new(Ui.Texts.Collect, Look.Claim)
    {
        Anchor = Anchor.BottomRight, Position = new(-30, 66), Size = new(210, 76),
    };
    /// <summary>
    /// Length of the contributors' list at the last ShowMembers, for the button's text. It is kept
    /// because Describe refreshes the button too, without having the list.
    /// </summary>
    private int _members;
    /// <summary>
    /// True while the bar is on its way. It holds back OnFrame, so that the next state can't
    /// interrupt the animation.
    /// </summary>
    private bool _hasAnimationToShow;

    public ClanMissionListItem() : base(Look.MarkedPlate)
    {
        Size = new(720, UsualHeight);
        _collectButton.Run = Press;
        _notContributingPanel.Children = [_contributesIn];
        Children =
        [
            _badge, _clan, _missionLevel, _timeLeft,
            // A tall window enlarges the picture.
            new Widget
            {
                Anchor = Anchor.BottomEdge, Height = UsualHeight, Children =
                [
                    _notContributingPanel, _description, _progressBar, _currentProgress, _toGo, _finalProgress, .. _levels,
                    new Label(Texts.WhoDidIt, Look.Caption) { Anchor = Anchor.TopLeft, Position = new(30, -704) }, .. _best,
                    _collectButton,
                ],
            },
        ];
    }

    /// <summary>The data that is currently shown.</summary>
    public ClanMissionHelper.UIData? Data { get; private set; }

    /// <summary>Collects the reward; returns a routine to wait for, or null.</summary>
    public required Func<IEnumerator?> Collect { get; init; }

    /// <summary>Toggles between the contributors and the daily missions.</summary>
    public required Action OnPressClanMissionInfo { get; init; }

    /// <summary>Queues a change, so that each is animated once and in order.</summary>
    public void Setup(ClanMissionHelper.UIData data)
    {
        // A state that equals a waiting one, but not the shown one, passes both branches and
        // changes nothing here. With A shown and B waiting, a second B is ignored.
        if (!data.Equals(Data) && !_queuedDatas.Contains(data))
            _queuedDatas.Enqueue(data);
        else if (data is { mission: { } mission } && data.Equals(Data))
        {
            // Only the reward's state may have changed.
            Data = data;
            // Bypasses the queue and leaves the bar alone, as its progress is already shown. Data
            // is replaced first because ShowButton reads the mission from there.
            Describe(data, mission);
        }
        // Without a profile the contributors and the notice stay as they were, but the state above
        // is already queued.
        if (App.UserProfile is not { } profile)
            return;
        ShowMembers(profile);
        _notContributingPanel.Active = !profile.ContributingToClan;
        _contributesIn.Until = profile.ContributesFrom;
    }

    protected override void OnFrame()
    {
        // Takes at most one state per frame. States without an animation leave the flag false, so
        // they follow each other in successive frames.
        if (!_hasAnimationToShow && _queuedDatas.TryDequeue(out var next))
            SetupUI(next);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Frees the queue when the panel is hidden during an animation. If the delayed callback
        // didn't come, the flag would otherwise stay set and no further state would be shown.
        _hasAnimationToShow = false;
    }

    protected override void Paint(Painter painter)
    {
        base.Paint(painter);
        // Y grows upwards, so the picture starts above the rows and ends 4 below the top edge. At
        // the usual height of 894 it is 894 - 454 - 4 = 436 high; any extra height goes to it. The
        // shade then covers its lowest 170.
        var picture = Rect with { Y = Rect.Y + BelowPicture, Height = Rect.Height - BelowPicture - 4 };
        painter.PictureInCut(picture, Look.Cut, _photo, Color.White);
        painter.Panel(picture with { Height = 170 }, _shade);
    }

    /// <summary>Animates larger progress; a new level fills the bar of the old one first.</summary>
    private void SetupUI(ClanMissionHelper.UIData data)
    {
        // Set even if there is no mission, so that Setup recognises this state as shown and
        // doesn't queue it again. The texts and the bar then keep their former contents.
        Data = data;
        if (data.mission is not { } mission)
            return;
        Describe(data, mission);
        // Other transitions set the bar directly and don't hold up the queue.
        if (data.type is not (ClanMissionHelper.Transition.LeveledUp or ClanMissionHelper.Transition.Progressed10Percent))
        {
            _progressBar.Value = data.currentProgress;
            return;
        }
        _hasAnimationToShow = true;
        // Starts at the earlier progress. For a new level with 0.8 before and 0.1 now, the bar
        // runs from 0.8 to 1, is put back to 0 after 0.6 seconds and then goes to 0.1. Within a
        // level it runs straight to the current progress.
        _progressBar.Jump(data.lastProgress);
        var isNewLevel = data.type == ClanMissionHelper.Transition.LeveledUp;
        _progressBar.Value = isNewLevel ? 1 : data.currentProgress;
        // Runs for both kinds of animation, since it also clears the flag. Within a level it only
        // repeats the value that is already set.
        After(FillTime, () =>
        {
            if (isNewLevel)
                _progressBar.Jump(0);
            _progressBar.Value = data.currentProgress;
            _hasAnimationToShow = false;
        });
    }

    private void Describe(ClanMissionHelper.UIData data, ClanMissionData.Item mission)
    {
        // The clan may be missing while the profile still knows its name. The name then comes from
        // there, or is empty, and the badge gets default values.
        var clan = App.UserProfile?.PlayerClan?.Clan;
        _clan.Text = clan?.name ?? App.UserProfile?.ClanName ?? "";
        _badge.UpdateBadge(clan?.background ?? default, clan?.pattern ?? default);
        _missionLevel.Text = Texts.ClanMissionLevel.GetLocalized($"{data.currentLevel:0}", $"{data.maxLevel:0}");
        // One call gives both the time left and the phase. The chip needs a point in time instead,
        // so the rest is added to the server's time.
        var left = mission.TimeRemaining(out var isContributionTime);
        (_timeLeft.Until, _timeLeft.Words) = (App.ServerTime + left, isContributionTime ? "{0}" : Texts.NextIn);
        // With a caption the time doesn't fit beside the legion's name.
        _timeLeft.Position = new(-30, isContributionTime ? -30 : -100);
        // Progress of the current level; after the last one, the total.
        var (done, goal) = mission.IsComplete()
            ? (mission.AccumulatedProgress, mission.GetNextTarget())
            : (mission.CurrentAttribute, mission.GoalAttribute);
        // The goal is put into the mission's own description, so this text and the number at the
        // end of the bar always agree.
        _description.Text = Wording.Format(mission.Data.Description, $"{goal:N0}");
        (_currentProgress.Text, _finalProgress.Text) = ($"{done:N0}", $"{goal:N0}");
        // Outside the contribution time the text depends on the reward: taken, ready for those who
        // contributed, or a hint for the next time. During it, the text tells what is missing:
        // with 1,200 of 5,000 it names 3,800.
        _toGo.Text = !isContributionTime ? mission.RewardCollected ? Ui.Texts.Taken
            : mission.UserContributed() ? Texts.TimeToCollect
            : Texts.HelpNextTime
            : mission.IsComplete()
                ? Texts.AllLevelsDone
                : Texts.ToGo.GetLocalized($"{mission.GoalAttribute - mission.CurrentAttribute:N0}");
        // Puts the current level into the third cell, except near both ends. With a maximum of 10,
        // level 5 shows 3 to 7, level 1 shows 0 to 4 and level 10 shows 6 to 10. The inner Max
        // keeps the upper limit from falling below 0 when there are few levels, for which Clamp
        // would throw.
        var first = Math.Clamp(mission.Level - 2, 0, Math.Max(0, mission.Data.MaxMissionLevel + 1 - LevelsShown));
        for (var i = 0; i < _levels.Length; i++)
            _levels[i].Show(first + i, mission);
        ShowButton();
    }

    /// <summary>The button collects the reward, or shows all contributors.</summary>
    private void ShowButton() => (_collectButton.Style, _collectButton.Text) = Data?.mission?.CanCollect() == true
        ? (Look.Claim, Ui.Texts.Collect)
        : (Look.Plain, Texts.AllMembers.GetLocalized($"{_members}"));

    /// <summary>Shows the two best contributors and the player.</summary>
    private void ShowMembers(LocalProfile profile)
    {
        var all = ClanContributions.Of(profile);
        // Gives -1 if the player isn't in the list, which the next line treats like a place among
        // the first three.
        var own = all.FindIndex(member => member.publicId == profile.PublicId);
        // A player at index 7 gets the third row, with place 8, below places 1 and 2. Otherwise
        // the first three are shown as they are.
        List<int> shown = own < 3 ? [0, 1, 2] : [0, 1, own];
        for (var row = 0; row < 3; row++)
        {
            // Null beyond the end of the list, so a legion with two contributors leaves the third
            // row hidden.
            var member = all.ElementAtOrDefault(shown[row]);
            _best[row].Active = member != null;
            if (member != null)
                _best[row].Show(shown[row] + 1, member, isOwn: member.publicId == profile.PublicId);
        }
        // The count is part of the button's text, so the button is refreshed after it.
        _members = all.Count;
        ShowButton();
    }

    private IEnumerator? Press()
    {
        // Asks the mission again at the press instead of relying on the button's text. Null means
        // that there is nothing to wait for.
        if (Data?.mission?.CanCollect() == true)
            return Collect();
        OnPressClanMissionInfo();
        return null;
    }

    private sealed class BestMember : Widget
    {
        private readonly Label _place = new(Look.Strong with { Size = 22, Color = Look.Muted })
        {
            Anchor = Anchor.Left, Size = new(40, 34), Wraps = false,
        };
        /// <summary>
        /// Markup is off, so that a member's name appears exactly as it is written.
        /// </summary>
        private readonly Label _name = new(Look.Strong with { Size = 22 })
        {
            Anchor = Anchor.Left, Position = new(42, 0), Size = new(262, 34), HasMarkup = false, Wraps = false,
        };
        private readonly Label _count = new(Look.Strong with { Size = 22 })
        {
            Anchor = Anchor.Right, Size = new(80, 34), Align = Anchor.Right, Wraps = false,
        };

        public BestMember() => Children = [_place, _name, _count];

        public void Show(int place, PlayerClanData.PlayerClan.Member member, bool isOwn)
        {
            (_place.Text, _name.Text, _count.Text) = ($"{place}", member.name ?? "", $"{member.missionContribution:N0}");
            _name.Color = _count.Color = isOwn ? Look.Gold : Look.Ink;
        }
    }

    /// <summary>Reward of a level for each contributor.</summary>
    private sealed class LevelCell : Panel
    {
        private readonly Amount _reward = new(Icons.Get("gold"), size: 24) { Anchor = Anchor.Top, Position = new(0, -14) };
        private readonly Label _level = new(Look.Small with { Weight = 600 })
        {
            Anchor = Anchor.BottomEdge, Height = 46, Align = Anchor.Centre, Wraps = false,
        };
        private readonly Image _tick = new(Icons.Get("tick"))
        {
            Anchor = Anchor.Bottom, Position = new(0, 10), Size = new(40), Color = Look.Good, StopsPointer = false,
        };

        public LevelCell() : base(Look.Field) => (Size, Children) = (new(122, 112), [_reward, _level, _tick]);

        public void Show(int level, ClanMissionData.Item mission)
        {
            // At mission level 3, cells 1 and 2 are dimmed and have a tick instead of their
            // number, cell 3 is highlighted and says that it is the current one, and cell 4 shows
            // its number.
            var isOwn = level == mission.Level;
            Style = isOwn ? Look.ChosenPlate with { Cut = Look.CutSmall } : Look.Field;
            (_reward.Text, _reward.Alpha) = ($"×{mission.GetReward(level)}", level < mission.Level ? 0.5f : 1);
            (_level.Text, _level.Color) = (isOwn ? Texts.Now : Texts.ShortLevel.GetLocalized($"{level}"), isOwn ? Look.Amber : Look.Muted);
            (_level.Active, _tick.Active) = (level >= mission.Level, level < mission.Level);
        }
    }
}
