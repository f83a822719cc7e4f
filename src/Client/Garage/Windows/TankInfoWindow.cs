/*
 * Shows four values of a tank, each as a number over a bar. Open takes the window from the screen
 * manager, fills it and only then appends it, so it appears with its values. Setup writes to the
 * lines that Build creates, and each Line formats its number and scales its bar against a fixed
 * maximum.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

/// <summary>Data sheet of a tank with plain numbers, without a comparison.</summary>
public sealed class TankInfoWindow : Window
{
    private WindowFrame _frame = null!;
    private Line _attack = null!;
    private Line _armor = null!;
    private Line _fire = null!;
    private Line _movement = null!;

    public static void Open(TankData.Item tank)
    {
        // Without a screen manager the call does nothing.
        if (App.ScreenManager is not { } menus)
            return;
        var window = menus.Take<TankInfoWindow>();
        window.Setup(tank);
        menus.AppendWindow(window);
    }

    /// <summary>
    /// Build must have run before, as the frame and the lines are null until then.
    /// </summary>
    public void Setup(TankData.Item tank)
    {
        _frame.Title = tank.Title;
        _attack.Show(tank.BaseDamage, 500);
        _armor.Show(tank.TotalEnergy, 5000);
        // Turns the reload time into shots per minute: a reload time of 6 gives 10 shots, which
        // fill 10 / 120 of the bar.
        _fire.Show(60 / tank.ReloadTime, 120, Texts.ShotsPerMinute);
        _movement.Show(BattleGain.GetSpeed(tank, tank.CurrentAttributes), 100, Texts.KilometresPerHour);
    }

    protected override void Build()
    {
        var names = App.CommonLocalizedTexts.AttrKeys;
        Children =
        [
            _frame = new WindowFrame(
                this, "", _attack = new(names.Get(UIAttrType.Attack)), _armor = new(names.Get(UIAttrType.Armor)),
                _fire = new(names.Get(UIAttrType.FireSpeed)), _movement = new(names.Get(UIAttrType.Movement))) { Width = 720 },
        ];
    }

    private sealed class Line : Widget
    {
        private readonly Label _value = new(Look.Value)
        {
            Anchor = Anchor.TopRight, Size = new(260, 38), Align = Anchor.Right, Wraps = false,
        };
        private readonly Meter _bar = new() { Anchor = Anchor.BottomEdge, Margins = new(0, 0, 0, 8), Height = 12 };

        public Line(string name)
        {
            Height = 74;
            Children = [new Label(name, Look.Strong) { Anchor = Anchor.TopLeft, Size = new(360, 38), Wraps = false }, _value, _bar];
        }

        /// <summary>Values are rounded half to even.</summary>
        public void Show(float value, float most, LocalizationKey? withUnit = null)
        {
            // Only the text is rounded; the bar gets the exact share, so 250.4 of 500 reads 250
            // and sets the bar to 0.5008.
            var number = $"{MathF.Round(value):N0}";
            (_value.Text, _bar.Value) = (withUnit?.GetLocalized(number) ?? number, value / most);
        }
    }
}
