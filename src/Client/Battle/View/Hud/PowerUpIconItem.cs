/*
 * Adds a percentage to the timed icon of a boost. Init stores the data, writes the percentage into
 * the label made by Build, and hands the icon and times to Begin; PowerUpPanel calls it again to
 * restart an icon.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>Icon of an active boost with its percentage and remaining time.</summary>
public sealed class PowerUpIconItem : TimedIcon
{
    private Label _powerUpPercentage = null!;

    public PowerUpData? PowerUpData { get; private set; }

    public void Init(PowerUpData powerUpData, float time, float passed = 0)
    {
        PowerUpData = powerUpData;
        float? scale = powerUpData.ItemType switch
        {
            ItemType.FireRatePowerUpItem => powerUpData.AttributesChange.RoundsPerMinute.Scale,
            ItemType.DamagePowerUpItem => powerUpData.AttributesChange.BaseDamage.Scale,
            _ => null,
        };
        // Only the size of the change is shown: scales of 1.25 and 0.75 both give 0.25. Other item
        // types leave the text as it is.
        if (scale is { } change)
            _powerUpPercentage.Text = $"+{Wording.Percent(MathF.Abs(1 - change))}";
        Begin(powerUpData.Icon, time, passed);
    }

    protected override void Build()
    {
        base.Build();
        Object.AddChild((_powerUpPercentage = new Label(TimeStyle) { Anchor = Anchor.TopLeft, Position = new(6, -2) }).Object);
    }
}
