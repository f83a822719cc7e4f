/*
 * Builds the widget tree of the options screen: settings at the top left, the player number and
 * links below them, key hints at the top right and the quality cards at the bottom right. Build
 * keeps the widgets that change later in fields, which Refresh, ShowQuality, OnFrame and
 * CopyNumber then update. Toggles without a field read their setting once, here, and write each
 * change straight back to it.
 */
using Duskroll.Core.Languages;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Platform;
using Duskroll.Server;
using Duskroll.Services;
using Duskroll.Social;
using Duskroll.Social.Mail.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

public sealed partial class OptionsWindow
{
    /// <summary>
    /// Four links of 170 with three gaps of 14 take 722 of the 744 units between the margins (800 -
    /// 2 * 28), and Grow shares out the other 22. Above 175 the four would no longer fit.
    /// </summary>
    private const float LinkWidth = 170;

    /// <summary>
    /// The index is the quality level, from 0 for low to 3 for ultra. The length also sets the
    /// number of cards, so a new level needs an entry here and one in the names of QualityCard, in
    /// the same order.
    /// </summary>
    private static readonly LocalizationKey[] _qualityNotes = [Texts.LowNote, Texts.MediumNote, Texts.HighNote, Texts.UltraNote];

    /// <summary>
    /// Kept so that it can be locked while all sound is off; whether it is on is read only in
    /// Build.
    /// </summary>
    private Toggle _music = null!;
    private OptionRow _language = null!;
    private OptionRow _server = null!;
    private Toggle _publish = null!;
    /// <summary>
    /// Gets no state in Build, because OnFrame copies it from the graphics in each frame.
    /// </summary>
    private Toggle _fullScreen = null!;
    /// <summary>
    /// Also the source for CopyNumber, which takes the text from this label.
    /// </summary>
    private Label _number = null!;
    private SmallButton _copy = null!;
    /// <summary>
    /// The index equals the quality level. A click only calls TryQuality; the mark moves when
    /// LevelChanged leads to ShowQuality.
    /// </summary>
    private QualityCard[] _qualities = null!;
    private Label _qualityNote = null!;
    private Widget _codes = null!;

    /// <summary>
    /// The assignments inside the tree set the fields while it is made, so Refresh and ShowQuality
    /// need Build to have run. Positions count from the anchored corner with y upwards, hence -132
    /// below the top edge but 40 above the bottom one.
    /// </summary>
    protected override void Build() => Children =
    [
        new Ui.Widgets.ScreenBar(this, Texts.Options, new Label(
            Texts.Version.GetLocalized($"{BuildInfo.AppVersion} ({BuildInfo.BuildNumber})"),
            Look.Small with { Size = 20 }) { Height = 48, Align = Anchor.Right, Wraps = false }),
        new Panel(Look.MarkedPlate)
        {
            Anchor = Anchor.TopLeft, Position = new(40, -132), Width = 800,
            Components = { new VerticalLayout { Padding = new(28, 12, 28, 28), Spacing = 6 } }, Children =
            [
                MakeHeading(Texts.Sound),
                new OptionRow("sound", Texts.AllSound, new Toggle { IsOn = App.AudioEnabled, Changed = SetAudioToggle }),
                new OptionRow(
                    "music", Texts.Music,
                    _music = new Toggle { IsOn = App.MusicEnabled, Changed = static isOn => App.MusicEnabled = isOn }),
                new OptionRow(
                    "vibration", Texts.Vibration,
                    new Toggle { IsOn = GameSettings.VibrationEnabled, Changed = static isOn => GameSettings.VibrationEnabled = isOn })
                {
                    // Decided once, when the tree is built: the row is hidden if the haptics
                    // service is a KeptHaptics.
                    Active = Host.Get<PlatformServices>().Haptics is not KeptHaptics,
                },
                MakeHeading(Texts.Chat),
                new OptionRow("called", Texts.Mentions, new Toggle
                {
                    IsOn = App.NotificationManager?.MentionOptOut != true,
                    Changed = static isOn => App.NotificationManager?.MentionOptOut = !isOn,
                })
                {
                    // The stored flag is an opt-out, so the toggle above shows and writes its
                    // inverse. Without a notification manager it shows as on, since null differs
                    // from true, and a change goes nowhere.
                    Note = Texts.MentionsNote,
                },
                // A click beside the toggle opens an explanation.
                new OptionRow("achieve", Texts.TellOthers, _publish = new Toggle
                {
                    IsOn = App.ChatPublishPlayerEventEnabled, Changed = static isOn => App.ChatPublishPlayerEventEnabled = isOn,
                })
                {
                    // The popup changes the same setting as the toggle, so it is given Refresh to
                    // call after a change. Open returns null without a screen manager, and then
                    // nothing is assigned.
                    Note = Texts.TellOthersShort, Clicked = () => Open<PublishPlayerEventEnabledPopup>()?.OnEventFunction = Refresh,
                },
                MakeHeading(Texts.Game),
                new OptionRow(
                    "full-screen", Texts.FullScreen, Key.F11,
                    _fullScreen = new Toggle { Changed = isOn => Host.Get<Graphics>().FullScreen = isOn })
                {
                    Active = !Device.IsPhone,
                },
                _language = new OptionRow("language", Texts.Language),
                _server = new OptionRow("server", Texts.Server),
            ],
        },
        new Panel(Look.Plate)
        {
            Anchor = Anchor.BottomLeft, Position = new(40, 40), Size = new(800, 168), Children =
            [
                new HorizontalLayout
                {
                    // Ends 28 + 550 = 578 units from the panel's left side, while the copy button
                    // starts at 800 - 28 - 176 = 596. A longer row would run into the button.
                    Anchor = Anchor.TopLeft, Position = new(28, -14), Size = new(550, 56), Spacing = 22, Align = Anchor.Left,
                    Stretch = false, Children =
                    [
                        new Label(Texts.PlayerNumber, Look.Small with { Size = 21 }) { Wraps = false },
                        _number = new Label(Look.Strong with { Spacing = 3, Weight = 700 }) { Wraps = false },
                    ],
                },
                _copy = new SmallButton(Texts.Copy)
                {
                    Anchor = Anchor.TopRight, Position = new(-28, -14), Size = new(176, 56), Clicked = CopyNumber,
                },
                new HorizontalLayout
                {
                    Anchor = Anchor.BottomEdge, Margins = new(28, 0, 28, 20), Height = 56, Spacing = 14, Children =
                    [
                        // Equal widths, so that all four fit in each language.
                        new SmallButton(Texts.OurPage, Look.Quiet)
                        {
                            Width = LinkWidth, Grow = 1, Active = App.HasEnv, Clicked = static () => GamePages.Open(GamePages.Game),
                        },
                        new SmallButton(Texts.MyData, Look.Quiet) { Width = LinkWidth, Grow = 1, Run = ShowStoredData },
                        _codes = new SmallButton(Texts.GiftCode, Look.Quiet)
                        {
                            Width = LinkWidth, Grow = 1, Clicked = static () => Open<ExchangeCodePopUp>(),
                        },
                        new SmallButton(Texts.Privacy, Look.Quiet)
                        {
                            Width = LinkWidth, Grow = 1, Active = App.HasEnv, Clicked = static () => GamePages.Open(GamePages.Privacy),
                        },
                    ],
                },
            ],
        },
        new KeyLines { Anchor = Anchor.TopRight, Position = new(-40, -132), Active = !Device.IsPhone },
        new Label(Texts.PictureQuality, Look.Heading with { Size = 28, Shadow = new(0, 2) })
        {
            // The left edge is 660 + 360 = 1020 units from the right side, in line with the card
            // row below (40 + 980). That row is four cards of 236 with three gaps of 12, and its
            // top at 40 + 190 = 230 stays under this label.
            Anchor = Anchor.BottomRight, Position = new(-660, 244), Size = new(360, 40), Wraps = false,
        },
        _qualityNote = new Label(Look.Body with { Size = 21, Shadow = new(0, 2) })
        {
            // Reaches 40 + 620 = 660 units from the right side, just where the heading ends, so
            // the two share the width of the card row. ShowQuality sets the text.
            Anchor = Anchor.BottomRight, Position = new(-40, 242), Size = new(620, 36), Align = Anchor.Right, Wraps = false,
        },
        new HorizontalLayout
        {
            Anchor = Anchor.BottomRight, Position = new(-40, 40), Size = new(980, 190), Spacing = 12, Align = Anchor.BottomLeft,
            Stretch = false,
            Children = _qualities =
            [
                .. Enumerable.Range(0, _qualityNotes.Length)
                    .Select(level => new QualityCard(level) { Clicked = () => App.Quality.TryQuality(level) }),
            ],
        },
    ];

    private static Label MakeHeading(string text) => new(text, Look.Caption) { Height = 36, Align = Anchor.BottomLeft, Wraps = false };
}
