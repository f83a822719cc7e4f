/*
 * Lays out the form for a legion and keeps its preview up to date. Build creates the widgets and
 * connects their events. Show then calls ShowMode to switch between founding and editing, and
 * fills in the values. Changes to the name, background or pattern all end in ShowBanner, which
 * reads the current state of the form. The steppers hold plain indices into App.Clan.Types and
 * App.Ranks, which SaveClan turns back into keys and ids.
 */
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

public sealed partial class CreateLegion
{
    private readonly LegionBanner _banner = new() { Anchor = Anchor.TopLeft, Position = new(90, -84), Size = new(420, 620) };
    private readonly Label _nameCaption = new(Texts.Name, Look.Small with { Size = 21 })
    {
        Anchor = Anchor.TopLeft, Position = new(30, -28), Wraps = false,
    };
    private readonly Label _nameCount = MakeCount(-28);
    /// <summary>
    /// Takes both the local complaint about a short name and the server's refusals.
    /// </summary>
    private readonly Label _warning = new(Look.Strong with { Size = 21, Color = Look.Bad })
    {
        Anchor = Anchor.TopLeft, Position = new(120, -26), Size = new(490, 32), Wraps = false,
    };
    private readonly InputField _legionName = new(Texts.NameOfLegion)
    {
        Anchor = Anchor.TopEdge, Margins = new(28, 62, 28, 0), Height = 72, Limit = PlayerName.MaxLength,
        Style = Look.Heading with { Size = 28 },
    };
    /// <summary>
    /// Lies in the place of the input field. ShowMode activates one of the two, since the name
    /// can't be changed when editing.
    /// </summary>
    private readonly Label _legionNameLabel = new(Look.Heading with { Size = 34 })
    {
        Anchor = Anchor.TopEdge, Margins = new(30, 62, 28, 0), Height = 72, HasMarkup = false, Wraps = false,
    };
    private readonly Label _descriptionCount = MakeCount(-158);
    private readonly InputField _descriptionText = new(Texts.SayIt)
    {
        Anchor = Anchor.TopEdge, Margins = new(28, 192, 28, 0), Height = 112, Limit = ClanData.MaxDescriptionLength, IsMultiline = true,
    };
    private readonly Stepper _legionType = new() { Anchor = Anchor.Right, Position = new(-10, 0), Width = 430 };
    private readonly Stepper _minimumRank = new() { Anchor = Anchor.Right, Position = new(-10, 0), Width = 430 };
    private readonly Image _minimumRankImage = new()
    {
        Anchor = Anchor.Right, Position = new(-332, 0), Size = new(44), StopsPointer = false,
    };
    private readonly MainButton _save = new(Texts.FoundItNow);
    /// <summary>
    /// Null until Build assigns it, which ShowBanner has to check.
    /// </summary>
    private FlagsListsController _editClanBadge = null!;
    private ScreenBar _bar = null!;

    protected override void Build()
    {
        // Must keep the order of App.Clan.Types, because Show and SaveClan use the chosen index on
        // that list.
        _legionType.Choices =
            [.. App.Clan.Types.Select(static type => App.CommonLocalizedTexts.ClanTypesKeys.Get(type.allowApplication, type.autoJoin))];
        // Keeps the order of App.Ranks for the same reason; ShowRank looks up the picture by this
        // index too.
        _minimumRank.Choices = [.. App.Ranks.Select(static rank => rank.Title)];
        _minimumRank.Changed = ShowRank;
        // The callbacks ignore what was selected, as ShowBanner reads both background and pattern
        // from the controller.
        _editClanBadge = new FlagsListsController
        {
            Anchor = Anchor.BottomLeft, Position = new(40, 40), ClanBackgroundSelected = _ => ShowBanner(),
            ClanPatternSelected = _ => ShowBanner(),
        };
        (_save.Run, _save.Refused) = (SaveClan, error => _warning.Text = Refusals.Describe(error));
        // Covers a founding whose response was lost: the changed profile then shows that the
        // player owns a legion.
        Components.Add(new ProfileWatch(GoOnWhenFounded));
        _legionName.Changed = NameChanged;
        _descriptionText.Changed = text => _descriptionCount.Text = $"{text.Length} / {ClanData.MaxDescriptionLength}";
        Children =
        [
            _banner,
            _bar = new ScreenBar(this, Texts.FoundLegion),
            new Panel(Look.MarkedPlate)
            {
                Anchor = Anchor.TopRight, Position = new(-40, -132), Size = new(750, 560), Children =
                [
                    _nameCaption, _nameCount, _warning, _legionName, _legionNameLabel,
                    new Label(Texts.WhatYouStandFor, Look.Small with { Size = 21 })
                    {
                        Anchor = Anchor.TopLeft, Position = new(30, -158), Wraps = false,
                    },
                    _descriptionCount, _descriptionText,
                    MakeRow(348, Texts.WhoMayJoin, _legionType),
                    MakeRow(438, Texts.FromRank, _minimumRank, _minimumRankImage),
                ],
            },
            _editClanBadge,
            _save,
        ];
        // Gives the row a picture before any rank is chosen. It needs at least one rank in
        // App.Ranks.
        ShowRank(0);
    }

    /// <summary>
    /// The offset is a position, where down is negative, so it matches the caption on the same
    /// line.
    /// </summary>
    private static Label MakeCount(float top) => new(Look.Small with { Size = 21 })
    {
        Anchor = Anchor.TopRight, Position = new(-30, top), Size = new(200, 30), Align = Anchor.Right, Wraps = false,
    };

    /// <summary>
    /// Here the offset is a margin, where down is positive. Rows are 76 high, so those at 348 and
    /// 438 leave a gap of 14.
    /// </summary>
    private static Panel MakeRow(float top, string name, params Widget[] right) => new(Look.Row)
    {
        Anchor = Anchor.TopEdge, Margins = new(28, top, 28, 0), Height = 76,
        Children =
        [
            new Label(name, Look.Strong) { Anchor = Anchor.Left, Position = new(24, 0), Size = new(222, 40), Wraps = false },
            .. right,
        ],
    };

    private void ShowMode(bool isEditing)
    {
        // The bar is created in Build, so this can't run earlier.
        _bar.Title = isEditing ? Texts.YourLegion : Texts.FoundLegion;
        (_legionName.Active, _nameCount.Active, _legionNameLabel.Active, _legionNameLabel.Text) =
            (!isEditing, !isEditing, isEditing, Own?.name ?? "");
        (_save.Verb, _save.Note) = isEditing ? (Texts.Save, "") : (Texts.FoundItNow, Texts.NameStays);
    }

    private void NameChanged(string name)
    {
        _nameCount.Text = $"{name.Length} / {PlayerName.MaxLength}";
        // Typing only clears a warning, and only once the name is long enough; a name that is too
        // short is first reported on saving.
        if (!PlayerName.IsTooShort(name))
            _warning.Text = "";
        ShowBanner();
    }

    private void ShowRank(int index) => _minimumRankImage.Picture = App.Ranks[index].Sprite;

    private void ShowBanner()
    {
        // The name can change before the badge controller exists; there is nothing to preview
        // then. Spaces around the name are left off the banner.
        if (_editClanBadge != null)
            _banner.Show(_editClanBadge.Background, _editClanBadge.Pattern, _legionName.Text.Trim());
    }
}
