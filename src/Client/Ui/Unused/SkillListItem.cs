/*
 * Builds a list row for a skill and fills it from its data. Build creates the skill's parts as
 * well as the label for choosing none; Configure shows one set or the other and marks the equipped
 * skill. Build must run first, because Configure uses the fields it assigns.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;

namespace Duskroll.Ui.Unused;

/// <summary>Row of a skill with its picture and description.</summary>
public sealed class SkillListItem : ListItem<SkillData>
{
    private Image _skillImage = null!;
    private Image _skillSelected = null!;
    private Label _skillDeselectText = null!;
    private Label _skillName = null!;
    private Label _skillDescription = null!;
    private Label _skillLoreDescription = null!;

    public void Select()
    {
    }

    protected override void Build()
    {
        // The texts fit this height without overlapping: measured from the top, the name takes 18
        // to 54, the description 58 to 124 and the lore text 128 to 176.
        Height = 190;
        Children =
        [
            _skillImage = new Image { Anchor = Anchor.Left, Position = new(24, 0), Size = new(130, 130), StopsPointer = false },
            _skillName = new Label(Look.Strong) { Anchor = Anchor.TopEdge, Margins = new(180, 18, 90, 0), Height = 36 },
            _skillDescription = new Label(Look.Body)
            {
                Anchor = Anchor.TopEdge, Margins = new(180, 58, 90, 0), Height = 66, Align = Anchor.TopLeft,
            },
            _skillLoreDescription = new Label(Look.Small)
            {
                Anchor = Anchor.BottomEdge, Margins = new(180, 0, 90, 14), Height = 48, Align = Anchor.TopLeft,
            },
            _skillDeselectText = new Label(Texts.NoSkill, Look.Strong) { Anchor = Anchor.Left, Position = new(40, 0) },
            _skillSelected = new Image(Icons.Get("selected"))
            {
                Anchor = Anchor.Right, Position = new(-28, 0), Size = new(44, 44), StopsPointer = false,
            },
        ];
    }

    protected override void Configure(SkillData data)
    {
        // An empty id marks the choice of no skill, which SkillListWindow adds as its last entry.
        var isNone = data.UniqueId == UniqueId.Empty;
        _skillDeselectText.Active = isNone;
        // Set in both cases, so that a row configured again with other data shows the right parts.
        foreach (var part in new Widget[] { _skillImage, _skillName, _skillDescription, _skillLoreDescription })
            part.Active = !isNone;
        if (!isNone)
        {
            _skillImage.Picture = data.Thumbnail;
            (_skillName.Text, _skillDescription.Text, _skillLoreDescription.Text) = (data.Title, data.Description, data.LoreDescription);
        }
        // Without a profile or an equipped skill, null is compared with the id and the row stays
        // unmarked. The entry for no skill is never marked.
        Selected = !isNone && App.UserProfile?.EquippedTechSkill?.UniqueId == data.UniqueId;
        _skillSelected.Active = Selected;
    }
}
