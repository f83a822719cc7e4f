/*
 * Builds the content of the report window: the reported message, the reasons in rows of three, a
 * toggle to mute the player and the buttons. Build creates the reason items first, then the widget
 * tree, and keeps the widgets that change later in fields. Input leaves through handlers: a chosen
 * reason goes to ItemSelected, the toggle to MuteUser and the submit button to ReportAbuse.
 */
using Duskroll.Career;
using Duskroll.Core.Languages;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Server;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Chat.Windows;

public sealed partial class ReportAbuseWindow
{
    /// <summary>
    /// Reasons per row; the nine reasons fill three rows, and a tenth would start a fourth row
    /// alone.
    /// </summary>
    private const int Columns = 3;

    /// <summary>
    /// Pairs the value of each reason with its label. The order here is the order on screen, row by
    /// row.
    /// </summary>
    private static readonly (AbuseReason Reason, LocalizationKey Text)[] _reasons =
    [
        (AbuseReason.OffensiveLanguageOrContent, Texts.OffensiveLanguageOrContent),
        (AbuseReason.HarassmentOrStalking, Texts.HarassmentOrStalking),
        (AbuseReason.ScrollingOrExcessiveChat, Texts.ScrollingOrExcessiveChat),
        (AbuseReason.SpamOrAdvertising, Texts.SpamOrAdvertising),
        (AbuseReason.CheatOrHackInfo, Texts.CheatOrHackInfo),
        (AbuseReason.HateSpeechOrDerogatoryReligiousReferences, Texts.HateSpeechOrDerogatoryReligiousReferences),
        (AbuseReason.SexualObsceneOrVulgarContent, Texts.SexualObsceneOrVulgarContent),
        (AbuseReason.RealLifeThreat, Texts.RealLifeThreat),
        (AbuseReason.ChildSolicitationOrViolence, Texts.ChildSolicitationOrViolence),
    ];

    /// <summary>
    /// This and the following widget fields are null until Build has run, despite their types, so
    /// code that uses them has to run after it.
    /// </summary>
    private Image _rank = null!;
    private Label _player = null!;
    private Label _message = null!;
    /// <summary>
    /// Holds the items in the order of _reasons, the same objects that the rows show.
    /// </summary>
    private AbuseReasonItem[] _items = null!;
    /// <summary>
    /// Switching it on calls MuteUser with MuteHours, switching it off calls it with 0. This
    /// happens at once, without waiting for the report to be sent.
    /// </summary>
    private Toggle _mute = null!;
    private WaitButton _submitButton = null!;

    protected override void Build()
    {
        // Has to come before Children, which splits this array into rows. ToArray-like spreading
        // creates the items once; a lazy query would make new ones each time it is read.
        _items = [.. _reasons.Select(reason => new AbuseReasonItem(reason.Reason, reason.Text) { EventItemSelected = ItemSelected })];
        Children =
        [
            new WindowFrame(
                this,
                Texts.WhatIsWrong,
                [
                    new Panel(Look.Row)
                    {
                        Height = 124, StopsPointer = false, Children =
                        [
                            new Panel(new(Look.Enemy)) { Anchor = Anchor.LeftEdge, Width = 6, StopsPointer = false },
                            new Panel(Look.Icon.Panel)
                            {
                                Anchor = Anchor.Left, Position = new(28, 0), Size = new(72), StopsPointer = false,
                                Children = [_rank = new Image { Anchor = Anchor.Fill, Margins = new(8), StopsPointer = false }],
                            },
                            _player = new Label(Look.Strong with { Size = 25, Color = Look.Muted })
                            {
                                // Markup is off here and in the message below, so tags in a
                                // player's name or text appear as plain characters.
                                Anchor = Anchor.TopEdge, Margins = new(124, 16, 24, 0), Height = 34, HasMarkup = false, Wraps = false,
                            },
                            _message = new Label(Look.Strong with { Size = 32 })
                            {
                                // The margins leave 124 - 54 - 14 = 56 of the panel's height for
                                // the text.
                                Anchor = Anchor.Fill, Margins = new(124, 54, 24, 14), Align = Anchor.TopLeft, HasMarkup = false,
                            },
                        ],
                    },
                    .. _items.Chunk(Columns).Select(static row => new HorizontalLayout { Spacing = 14, Children = row }),
                    new Panel(Look.Row)
                    {
                        Height = 80, StopsPointer = false, Children =
                        [
                            new Label(Texts.HideForADay, Look.Strong) { Anchor = Anchor.Fill, Margins = new(22, 0, 140, 0), Wraps = false },
                            _mute = new Toggle
                            {
                                Anchor = Anchor.Right, Position = new(-18, 0), Changed = isOn => MuteUser(isOn ? MuteHours : 0),
                            },
                        ],
                    },
                ])
            {
                Width = 1180,
                Actions =
                [
                    new Button(Texts.NotSoBad) { Clicked = Back },
                    _submitButton = new WaitButton(Texts.Report, Look.Main) { Run = ReportAbuse, TakesEnter = true },
                ],
            },
        ];
    }

    /// <summary>
    /// An unknown rank ID falls back to the first rank, so the list of ranks must not be empty.
    /// </summary>
    private static Picture? RankOf(MessageInfo message) => (App.Ranks.Get(message.RankID) ?? App.Ranks[0]).Sprite;
}
