using System.Collections;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Shop;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Garage.Windows;

/// <summary>Details of a tech tree node, with the button for the next action. Embedded in the tech tree's window.</summary>
public sealed partial class BuyTechWindow : Window
{
    private TankData.Item _tank = null!;
    private TankData.TechTree.Node _techNode = null!;
    private TechTreeUtils.NodeState _currentState;
    private int _claimCost = -1;

    /// <summary>True while the tutorial for the player's first tech tree is shown.</summary>
    private bool _isTaught;

    private bool _isTutorialReported;

    /// <summary>Called to select another node.</summary>
    public required Action<TankData.TechTree.Node> Led { get; init; }

    /// <summary>Called when a node was researched, which unlocks the next ones.</summary>
    public required Action<TankData.TechTree.Node> Researched { get; init; }

    /// <summary>Finds the cell of a node on the board.</summary>
    public required Func<TankData.TechTree.Node, Widget> FindCell { get; init; }

    private TankData.Item.BuyableTechTreeUpgrade Buyable => _tank.GetBuyableTechTreeUpgrade(_techNode);

    private bool IsOwned => App.UserProfile!.Inventory.Contains(_tank);

    private int ClaimCost => TechTreeUtils.GetOrder(_techNode) is { } order ? Store.GetOrderClaimCost(order, true) ?? 0 : 0;

    private bool TutorialActive => App.UserProfile is { TechTreeTutorialDone: false } profile && _tank == profile.EquippedTank;

    private int Price => App.Store.GetPrice(Buyable).Value;

    public void Setup(TankData.Item tank, TankData.TechTree.Node techNode)
    {
        // The explanation stays until the player selects another node.
        _isTaught &= techNode == _techNode;
        (_tank, _techNode) = (tank, techNode);
        _currentState = TechTreeUtils.GetState(tank, techNode);
        if (TutorialActive)
            Teach();
        ShowNode();
        ShowAction();
    }

    /// <summary>Splits a price: the tank's own points are spent first, then the global ones.</summary>
    private (int Own, int Global) Split(int price)
    {
        var own = Math.Clamp(_tank.TechPoints, 0, price);
        return (own, Math.Clamp(App.UserProfile!.TechPoints, 0, price - own));
    }

    /// <summary>Shows the tutorial, which is completed when the player has selected a skill.</summary>
    private void Teach()
    {
        _isTaught = true;
        if (!_isTutorialReported)
            Analytics.MetagameTutorialTechTree();
        _isTutorialReported = true;
        if (_techNode.Skill != null)
            FinishTutorial();
    }

    private void FinishTutorial()
    {
        if (!TutorialActive)
            return;
        App.UserProfile!.TechTreeTutorialDone = true;
        Analytics.FinishTechTreeTutorial();
    }

    private IEnumerator? Press()
    {
        switch (_currentState)
        {
            case TechTreeUtils.NodeState.Available:
                return BuyUpgrade();
            case TechTreeUtils.NodeState.InProgress or TechTreeUtils.NodeState.ReadyToClaim:
                return ClaimOrder(TechTreeUtils.GetOrder(_techNode)!);
            case TechTreeUtils.NodeState.Done when _techNode.Skill != null:
                _tank.EquippedTechNode = _techNode;
                Analytics.EquippedTechSkill(_tank, _techNode.Skill);
                return null;
            case TechTreeUtils.NodeState.Equipped:
                Analytics.UnequippedTechSkill(_tank, _tank.EquippedTechSkill);
                _tank.EquippedTechNode = null;
                return null;
            case TechTreeUtils.NodeState.Blocked:
                ShowTheWay();
                return null;
            default:
                return null;
        }
    }

    private Task BuyUpgrade()
    {
        var (node, points) = (_techNode, Split(Price).Own > 0 ? "tech-points" : "global-tech-points");
        return App.Store.Purchase(Buyable, "tech tree").Then(_ =>
        {
            FlyingGain.Pay(FindCell(node), Icons.Get(points));
            FinishTutorial();
            if (_tank.TechTreeState.IsUpgraded(node))
                Finish(node);
        });
    }

    private Task ClaimOrder(Store.Order order) => ClaimOrder(order, skipConfirmation: false);

    private Task ClaimOrder(Store.Order order, bool skipConfirmation) => App.Store.ClaimOrder(order, skipConfirmation).Then(() =>
    {
        if (order.Buyable is TankData.Item.BuyableTechTreeUpgrade upgrade)
            Finish(upgrade.Node);
    });

    private void Finish(TankData.TechTree.Node node)
    {
        App.GarageAudio?.PlayClaimUpgrade();
        Researched(node);
    }

    /// <summary>Selects the first node on the way to this one that can be researched.</summary>
    private void ShowTheWay()
    {
        if (_techNode.Path.FirstOrDefault(_tank.TechTreeState.CanUpgrade) is { } open)
            Led(open);
    }

    /// <summary>Explains a refused order. Only one node can be researched at a time, so the current one can be finished for gold
    /// first.</summary>
    private void Explain(Exception error)
    {
        if (error is Store.OrderException { Error: Store.OrderError.NotEnoughCurrency })
            App.ShowWarningMessage(Texts.PointsMissing.GetLocalized($"{Price - _tank.TotalTechPoints:N0}"));
        else if (error is Store.OrderException { BuyerCantBuyReason: LocalProfile.CantBuyReason.TankBusy }
            && TechTreeUtils.GetCurrentOrderForTank(_tank) is { } busy)
            // No further confirmation: this dialogue already names the price.
            new UpgradeInProgressWindow(order => ClaimOrder(order, skipConfirmation: true), BuyUpgrade, busy, Buyable).ShowPopUp();
        else
            App.ShowWarningMessage(Refusals.Describe(error));
    }
}
