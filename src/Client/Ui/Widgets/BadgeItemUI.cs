using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Social.Legions;

namespace Duskroll.Ui.Widgets;

/// <summary>A clan's badge: its sign on two colours.</summary>
public sealed class BadgeItemUI : Widget
{
    /// <summary>Size of the sign as a share of the badge, and its offset above the centre.</summary>
    private const float SignPart = 0.58f;
    private const float SignRise = 0.04f;

    public BadgeItemUI(float size = 56) => Size = new(size);

    public ClanBadgeBackgroundData? BackgroundData { get; set => SetPainted(ref field, value); }

    public ClanBadgePatternData? PatternData { get; set => SetPainted(ref field, value); }

    /// <summary>Sets the badge by ids; unknown ones are replaced by the first entry.</summary>
    public void UpdateBadge(UniqueId backgroundDataId, UniqueId patternDataId)
    {
        if (!App.IsValid)
            return;
        BackgroundData = App.ClanBadgeBackgrounds.Get(backgroundDataId) ?? App.ClanBadgeBackgrounds[0];
        PatternData = App.ClanBadgePatterns.Get(patternDataId) ?? App.ClanBadgePatterns[0];
    }

    protected override void Paint(Painter painter)
    {
        if (BackgroundData == null || PatternData == null)
            return;
        var half = new Vector2(MathF.Min(Rect.Width, Rect.Height) / 2);
        painter.Picture(Rect.Between(Rect.Centre - half, Rect.Centre + half), BackgroundData.Sprite, Color.White);
        var middle = Rect.Centre + new Vector2(0, 2 * half.Y * SignRise);
        LegionSign.Paint(
            painter, Rect.Between(middle - (half * SignPart), middle + (half * SignPart)), PatternData.Sprite, BackgroundData.IsLight);
    }
}
