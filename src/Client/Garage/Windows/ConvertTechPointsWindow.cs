/*
 * Lets the player turn tech points of one tank into global ones and shows the cost in gold. Build
 * creates the widgets that SetUp needs; SetUp then picks the tank, clears the amount and refreshes
 * the limit. Each change of the selector runs ShowAmount, which updates both figures and the
 * button. Convert sends the request and goes back.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

/// <summary>Converts tech points of one tank to global ones, for gold.</summary>
public sealed class ConvertTechPointsWindow : ProfileWindow
{
    private const int Step = 10;

    private TankData? _tank;
    private AmountSelector _amount = null!;
    private Label _own = null!;
    private Label _global = null!;
    private PriceButton _convert = null!;

    /// <summary>
    /// Zero without a tank or a profile, which leaves nothing to select.
    /// </summary>
    private int Points => _tank == null ? 0 : App.UserProfile?.Inventory.FirstOrCreate(_tank).TechPoints ?? 0;

    /// <summary>
    /// Rounds up to whole gold: at a rate of 0.25, 10 points cost 2.5, so 3. The displayed price
    /// and the request both use this method, so they agree.
    /// </summary>
    public static int GetHcCost(int localPointsAmount) =>
        (int)MathF.Ceiling(App.UserProfileData.TechPointConversionCostInGems * localPointsAmount);

    public void SetUp(TankData tank)
    {
        _tank = tank;
        _amount.Amount = 0;
        Refresh();
    }

    /// <summary>Limits the selected amount to the tank's tech points.</summary>
    protected override void Refresh(LocalProfile profile) => _amount.MaxValue = Points;

    protected override void Build() => Children =
    [
        new WindowFrame(
            this, Texts.ConvertPoints,
            new Label(Texts.ConvertStory, Look.Note),
            new InfoRow(Texts.PointsOfTank, "", _own = new Label(Look.Value) { Wraps = false }) { Icon = Icons.Get("tech-points") },
            _amount = new AmountSelector { Step = Step, OnValueChanged = ShowAmount },
            new InfoRow(Texts.PointsForAll, "", _global = new Label(Look.Value with { Color = Look.Good }) { Wraps = false })
            {
                Icon = Icons.Get("global-tech-points"),
            })
        {
            Actions = [_convert = new PriceButton(Texts.Convert, Look.Premium) { Clicked = Convert }],
        },
    ];

    /// <summary>
    /// With 120 points and an amount of 30, the rows show 90 and +30.
    /// </summary>
    private void ShowAmount(int amount)
    {
        (_own.Text, _global.Text) = ($"{Points - amount:N0}", $"+{amount:N0}");
        _convert.Interactable = amount > 0;
        if (amount > 0)
            _convert.ShowPrice(Store.Currency.Hard, GetHcCost(amount));
        else
            _convert.Note = "";
    }

    private void Convert()
    {
        // The pattern also binds the amount, so zero or less ends here.
        if (_tank == null || _amount.Amount is not (> 0 and var amount))
            return;
        App.ConvertTechPoints(App.UserProfile!.Inventory.FirstOrCreate(_tank), amount, GetHcCost(amount));
        Back();
    }
}
