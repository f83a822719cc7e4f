/*
 * Keeps one icon per boost type and one per ammunition id. A start looks for a matching icon and
 * restarts it, or creates one and adds it to both the list and the scene; removal must likewise
 * cover both. The skill's plate is different: Build creates it once, and it is only shown or
 * hidden.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>Icons of active boosts, ammunition effects and the tank's skill.</summary>
public sealed class PowerUpPanel : Widget
{
    private readonly List<PowerUpIconItem> _powerUpIconItems = [];
    private readonly List<AmmoSkillIconItem> _ammoSkillIconItems = [];
    private readonly Image _skill = new() { Anchor = Anchor.Fill, Margins = new(8), StopsPointer = false };
    private readonly NumberLabel _skillTimes = new(TimedIcon.TimeStyle, "×{0}") { Anchor = Anchor.BottomRight, Position = new(-8, 2) };
    private Widget _skillPlate = null!;

    /// <summary>Removes all icons, for another tank.</summary>
    public void Clear()
    {
        foreach (var icon in (IEnumerable<TimedIcon>)[.. _powerUpIconItems, .. _ammoSkillIconItems])
            icon.Object.Destroy();
        // Without this, a later start would find a destroyed icon and try to restart it.
        _powerUpIconItems.Clear();
        _ammoSkillIconItems.Clear();
        _skillPlate.Active = false;
    }

    /// <summary>Shows a boost, or restarts the icon of the same type.</summary>
    public void PowerUpStarted(PowerUpData powerUpData, float time, float passed = 0)
    {
        // Matches by type rather than by data object, so another boost of the same type takes over
        // the icon with its own values and time.
        var icon = _powerUpIconItems.Find(i => i.PowerUpData?.ItemType == powerUpData.ItemType);
        if (icon == null)
        {
            icon = new PowerUpIconItem();
            _powerUpIconItems.Add(icon);
            Object.AddChild(icon.Object);
        }
        icon.Init(powerUpData, time, passed);
    }

    public void PowerUpEnded(PowerUpData? powerUpData)
    {
        // Listed icons have had their data set by Init, so null matches none of them and nothing
        // happens.
        if (_powerUpIconItems.Find(i => i.PowerUpData?.ItemType == powerUpData?.ItemType) is not { } icon)
            return;
        _powerUpIconItems.Remove(icon);
        icon.Object.Destroy();
    }

    public void AmmoSkillStarted(AmmoData ammo, float time)
    {
        // Effects that start while the panel is inactive are dropped, not kept for later. Boosts
        // have no such check.
        if (!ActiveInScene)
            return;
        var icon = _ammoSkillIconItems.Find(i => i.AmmoData?.UniqueId == ammo.UniqueId);
        if (icon == null)
        {
            icon = new AmmoSkillIconItem();
            _ammoSkillIconItems.Add(icon);
            Object.AddChild(icon.Object);
        }
        icon.Init(ammo, time);
    }

    /// <summary>Shows the tank's skill and how many times it is stacked; 0 hides it.</summary>
    public void ShowSkill(SkillData skill, int times)
    {
        (_skill.Picture, _skillPlate.Active) = (skill.Thumbnail, times > 0);
        // A single stack needs no number, so null empties the label: 3 gives "×3", 1 gives only
        // the picture.
        _skillTimes.Number = times > 1 ? times : null;
    }

    protected override void Build()
    {
        Components.Add(new HorizontalLayout { Spacing = 12, Align = Anchor.Right, Stretch = false });
        Children =
        [
            _skillPlate = new Panel(Look.BattlePlate with { Cut = Look.CutSmall, Border = 3, BorderColor = Look.Good })
            {
                // Has the same side as the timed icons, so the skill lines up with them in the
                // row.
                Size = new(TimedIcon.Side), StopsPointer = false, Active = false, Children = [_skill, _skillTimes],
            },
        ];
    }
}
