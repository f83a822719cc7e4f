/*
 * Shows one member as a row that can be filled again for another. Show stores the member and sets
 * pictures, texts and colours from it; a click reads the stored member, so it opens the profile of
 * whoever was shown last. Fixed widths for title and score keep them in columns from row to row.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

/// <summary>A legion's member: rank, flag, name, title and score. A click opens the player's profile.</summary>
public sealed class LegionMemberRow : WaitButton
{
    private static readonly ButtonStyle _plain = new(new(Look.Night.Fade(0.92f)) { Cut = Look.CutSmall }, Look.Ink);
    private static readonly ButtonStyle _own = new(
        new(new Color(0x2E2A1B), new Color(0x1D1B14)) { Cut = Look.CutSmall, Border = 2, BorderColor = Look.Gold.Fade(0.7f) }, Look.Gold);

    private readonly Image _rank = new() { Size = new(50), StopsPointer = false };
    private readonly Image _flag = new() { Size = new(45, 30), StopsPointer = false };
    /// <summary>
    /// Grows into the width that the other parts leave.
    /// </summary>
    private readonly Label _name = new(Look.Strong) { Width = 1, Grow = 1, HasMarkup = false, Wraps = false };
    private readonly Image _editable = new(Icons.Get("raise")) { Size = new(30), Color = Look.Muted, StopsPointer = false };
    private readonly Label _title = new(Look.Note) { Width = 150, Wraps = false };
    private readonly Label _score = new(Look.Value) { Width = 150, Align = Anchor.Right, Wraps = false };
    private LegionMember? _member;

    public LegionMemberRow() : base("", _plain)
    {
        Height = 79;
        Components.Add(new HorizontalLayout { Padding = new(18, 0, 24, 0), Spacing = 16, Align = Anchor.Left, Stretch = false });
        Children = [_rank, _flag, _name, _editable, _title, _score];
        // Before the first Show there is no member and so no profile to open.
        Run = () => _member == null ? null : UserProfileWindow.Open(_member.PublicId);
    }

    /// <summary>
    /// canEdit switches the raise icon and has no effect on the click.
    /// </summary>
    public void Show(LegionMember member, bool canEdit = false)
    {
        _member = member;
        // Comes before the name's colour, which is read from the style.
        Style = member.IsPlayer ? _own : _plain;
        (_rank.Picture, _flag.Picture, _name.Text, _name.Color) = (member.Rank?.Sprite, member.Flag, member.Name, Style.Text);
        _title.Text = App.CommonLocalizedTexts.GetClanMembership(member.Level);
        _title.Color = member.Level >= ClanData.OwnerLevel ? Look.Gold : Look.Muted;
        (_score.Text, _editable.Active) = ($"{member.Score:N0}", canEdit);
    }
}
