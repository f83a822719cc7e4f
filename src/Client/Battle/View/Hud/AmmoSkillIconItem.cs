/*
 * Starts a timed icon from the ammunition's thumbnail in Init and hides it when the time is over,
 * so the object stays in place.
 */
using Duskroll.Battle.Sim.Ammo;
using Duskroll.Data;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>Icon of an ammunition's effect on the player, hidden at its end.</summary>
public sealed class AmmoSkillIconItem : TimedIcon
{
    private Label _effectText = null!;

    public AmmoData? AmmoData { get; private set; }

    public void Init(AmmoData ammoData, float time)
    {
        AmmoData = ammoData;
        // Only ammunition whose prefab bears this template name gets a text; a null anywhere in
        // the chain leads to the empty one.
        _effectText.Text = ammoData.AmmoSkill?.SpecialAmmo.AmmoPrefab?.Name == SmokeboobAmmoController.TemplateName
            ? SmokeboobAmmoController.EffectString
            : "";
        Begin(ammoData.Thumbnail, time);
    }

    protected override void OnTimeOver() => Active = false;

    protected override void Build()
    {
        base.Build();
        Object.AddChild((_effectText = new Label(TimeStyle) { Anchor = Anchor.Left, Pivot = new(1, 0.5f), Position = new(-12, 0) }).Object);
    }
}
