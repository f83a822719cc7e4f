/*
 * Draws one row of a legion's contribution list as a button. The constructor lays out the widgets
 * once, and Setup fills them for a member. Setup assigns each varying property in both cases,
 * contributing or not, so a row can be reused without traces of the previous member. The caller
 * decides the place number and whether the member counts as contributing.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Windows;
using Duskroll.Social.Legions;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Career.Windows;

/// <summary>A legion's member with the contribution to the weekly mission. A click opens the player's profile.</summary>
public sealed class ClanMissionContributionItem : WaitButton
{
    private static readonly ButtonStyle _plain = new(new(Look.Night.Fade(0.92f)) { Cut = Look.CutSmall }, Look.Ink);
    /// <summary>
    /// Derived from the plain panel, so changes to that one carry over to the player's own row.
    /// </summary>
    private static readonly ButtonStyle _own = new(_plain.Panel with { Border = 2, BorderColor = Look.Gold }, Look.Gold);

    private readonly Label _position = new(Look.Strong with { Weight = 700 })
    {
        Anchor = Anchor.Left, Position = new(20, 0), Size = new(50, 40), Align = Anchor.Centre, Wraps = false,
    };
    private readonly Image _rankImage = new() { Anchor = Anchor.Left, Position = new(84, 0), Size = new(52), StopsPointer = false };
    /// <summary>
    /// Markup is off so that tags in a player's name appear as plain text.
    /// </summary>
    private readonly Label _name = new(Look.Strong)
    {
        Anchor = Anchor.Left, Position = new(156, 0), Size = new(470, 40), HasMarkup = false, Wraps = false,
    };

    /// <summary>Below the name of members who contribute to another legion.</summary>
    private readonly Label _note = new(Texts.ForAnotherClan, Look.Small)
    {
        Anchor = Anchor.Left, Position = new(156, -14), Size = new(470, 28), Wraps = false,
    };

    /// <summary>Title of the member in the legion.</summary>
    private readonly Label _seniority = new(Look.Note) { Anchor = Anchor.Left, Position = new(640, 0), Size = new(190, 40), Wraps = false };
    private readonly Label _kills = new(Look.Value)
    {
        Anchor = Anchor.Right, Position = new(-28, 0), Size = new(200, 40), Align = Anchor.Right, Wraps = false,
    };

    public ClanMissionContributionItem() : base("", _plain) =>
        (Height, Children) = (66, [_position, _rankImage, _name, _note, _seniority, _kills]);

    /// <summary>Members who contribute to another legion have no place number.</summary>
    public void Setup(int position, PlayerClanData.PlayerClan.Member member, bool contributing)
    {
        var isOwn = member.publicId == App.UserProfile?.PublicId;
        // Captures this member's id; the next Setup replaces the action together with the texts.
        Run = () => UserProfileWindow.Open(member.publicId);
        Style = isOwn ? _own : _plain;
        // Follows the style chosen just above, so the player's own name turns gold; it has to come
        // after that assignment.
        _name.Color = Style.Text;
        (_name.Text, _rankImage.Picture) = (member.name ?? "", App.Ranks.Get(member.rankId)?.Sprite);
        _seniority.Text = App.CommonLocalizedTexts.GetClanMembership(member.level);
        // Hides the image when the rank is unknown and there is no picture to show.
        _rankImage.Active = _rankImage.Picture != null;
        _position.Text = contributing ? $"{position}" : "";
        _position.Color = PlaceMark.ColorOf(position);
        // Whole number with digit groups, so 12500 reads 12,500 in an English culture.
        _kills.Text = contributing ? $"{member.missionContribution:N0}" : "";
        (_note.Active, _name.Position) = (!contributing, new(156, contributing ? 0 : 13));
        // Dims the whole row of a member who contributes elsewhere, whose name also moves up by 13
        // to make room for the note.
        Alpha = contributing ? 1 : 0.65f;
    }
}
