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
    private Slider _amount = null!;
    private Label _own = null!;
    private Label _global = null!;
    private PriceButton _convert = null!;

    private int Amount => Math.Min((int)MathF.Round(_amount.Value) * Step, Points);

    private int Points => _tank == null ? 0 : App.UserProfile?.Inventory.FirstOrCreate(_tank).TechPoints ?? 0;

    public static int GetHcCost(int localPointsAmount) =>
        (int)MathF.Ceiling(App.UserProfileData.TechPointConversionCostInGems * localPointsAmount);

    public void SetUp(TankData tank)
    {
        _tank = tank;
        _amount.Value = 0;
        Refresh();
    }

    protected override void Refresh(LocalProfile profile)
    {
        _amount.Max = MathF.Ceiling(Points / (float)Step);
        ShowAmount();
    }

    protected override void Build() => Children =
    [
        new WindowFrame(
            this, Texts.ConvertPoints,
            new Label(Texts.ConvertStory, Look.Note),
            new InfoRow(Texts.PointsOfTank, "", _own = new Label(Look.Value) { Wraps = false }) { Icon = Icons.Get("tech-points") },
            _amount = new Slider { Height = 60, WholeNumbers = true, Changed = _ => ShowAmount() },
            new InfoRow(Texts.PointsForAll, "", _global = new Label(Look.Value with { Color = Look.Good }) { Wraps = false })
            {
                Icon = Icons.Get("global-tech-points"),
            })
        {
            Actions = [_convert = new PriceButton(Texts.Convert, Look.Premium) { Clicked = Convert }],
        },
    ];

    private void ShowAmount()
    {
        var amount = Amount;
        (_own.Text, _global.Text) = ($"{Points - amount:N0}", $"+{amount:N0}");
        _convert.Interactable = amount > 0;
        if (amount > 0)
            _convert.ShowPrice(Store.Currency.Hard, GetHcCost(amount));
        else
            _convert.Note = "";
    }

    private void Convert()
    {
        if (_tank == null || Amount <= 0)
            return;
        var amount = Amount;
        App.ConvertTechPoints(App.UserProfile!.Inventory.FirstOrCreate(_tank), amount, GetHcCost(amount));
        Back();
    }
}
