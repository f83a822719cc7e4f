/*
 * Shows one mission as a row that can be filled again and again. Setup stores the item and
 * rewrites all that depends on it; the button then either collects the reward or leads to the
 * place where the mission is done. Setup has to come before the first press, because Press uses
 * the stored item.
 */
using Duskroll.Engine.Interface;
using Duskroll.Shop;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// One mission: what to do, how far it is, what it brings, and its button.
public sealed class MissionListItem : InfoRow
{
    private readonly Amount _silver;
    private readonly Amount _gold;
    private readonly Amount _fuel;
    private readonly Amount _points;
    private readonly SmallButton _button;
    private MissionData.Item? _item;

    public MissionListItem() : this(new(Store.Currency.Soft, 0), new(Store.Currency.Hard, 0), new(Icons.Get("fuel")), new(Store.Currency.GlobalTechPoints, 0), new SmallButton(""))
    {
    }

    /// <summary>
    /// Takes the widgets as parameters because the base constructor needs them before the fields
    /// can be assigned; this way both get the same objects.
    /// </summary>
    private MissionListItem(Amount silver, Amount gold, Amount fuel, Amount points, SmallButton button) : base("", "", points, fuel, silver, gold, button)
    {
        (_silver, _gold, _fuel, _points, _button) = (silver, gold, fuel, points, button);
        Height = 122;
        _button.Width = 176;
        _button.Run = Press;
    }

    public required Func<MissionData.Item, object> Collect { get; init; }

    public required Action<MissionData.Item> JumpAction { get; init; }

    public void Setup(MissionData.Item item)
    {
        _item = item;
        (Title, Icon) = (string.Format(item.Data.Description, item.GoalAttribute), item.Data.Sprite);
        ShowProgress(item.CurrentAttribute, item.GoalAttribute);
        item.LastProgress = item.Progress;
        (IsReady, IsDimmed) = (item.CanCollect(), item.RewardCollected);
        Alpha = item.RewardCollected ? 0.5f : 1;
        var reward = item.Data.Rewards;
        Show(_silver, reward.SoftCurrency);
        Show(_gold, reward.HardCurrency);
        Show(_fuel, reward.Energy);
        Show(_points, reward.GlobalTechPoints);
        _button.Interactable = !item.RewardCollected;
        _button.Style = item.CanCollect() ? Look.Claim : Look.Plain;
        _button.Text = item.RewardCollected ? Ui.Texts.Taken : item.CanCollect() ? Ui.Texts.Collect : Texts.Go;
    }

    private static void Show(Amount amount, int value)
    {
        // A reward of zero hides its amount, so the row lists only what the mission brings.
        amount.Active = value > 0;
        amount.Value = value;
    }

    /// <summary>
    /// Asks the item again at the moment of the press instead of relying on the button's text.
    /// Passes on what Collect returns, or null after a jump.
    /// </summary>
    private object? Press()
    {
        if (_item is { } item && item.CanCollect())
            return Collect(item);
        JumpAction(_item!);
        return null;
    }
}
