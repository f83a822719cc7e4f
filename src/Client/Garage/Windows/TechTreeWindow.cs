using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

/// <summary>Tech tree of a tank, with its research steps and skills.</summary>
public sealed partial class TechTreeWindow : StageWindow
{
    private TankData? _tankData;
    private TankData? _shown;
    private TankData.TechTree.Node? _selected;

    /// <summary>Selects the tank; by default the equipped one.</summary>
    public void SetUp(TankData.Item tank)
    {
        (_tankData, _selected) = (tank.Data, null);
        Refresh();
    }

    public override void Show()
    {
        base.Show();
        Garage?.LookFromAbove();
    }

    public override void Dismiss()
    {
        base.Dismiss();
        (_tankData, _selected) = (null, null);
    }

    /// <summary>Selects a node.</summary>
    public void SelectNode(TankData.TechTree.Node node)
    {
        _selected = node;
        Refresh();
    }

    protected override void Refresh(LocalProfile profile)
    {
        if ((_tankData ?? profile.EquippedTank?.Data) is not { } data)
            return;
        var tank = profile.Inventory.FirstOrCreate(data);
        if (data != _shown)
            _board.Show(data.TechTreeInfo);
        _shown = data;
        Garage?.SelectTank(tank);
        foreach (var cell in _board.Cells)
            cell.UpdateState(tank);
        // The equipped tank may have changed.
        if (_selected == null || !data.TechTreeInfo.AllNodes.Contains(_selected))
            _selected = FindFirst(tank);
        _board.HighlightPath(_selected);
        _veil.Active = App.ActivityData.IsChristmasSnowActivity;
        _bar.ShowSubject(tank.Title, Texts.SkillInUse.GetLocalized(tank.EquippedTechSkill?.Title ?? "–"));
        _convert.Active = profile.Inventory.Contains(tank);
        _buyWindow.Setup(tank, _selected);
    }

    /// <summary>The node to select at first: the current research, otherwise the equipped skill, otherwise the first step.</summary>
    private TankData.TechTree.Node FindFirst(TankData.Item tank) =>
        _board.Cells.FirstOrDefault(
            cell => cell.CurrentState is TechTreeUtils.NodeState.ReadyToClaim or TechTreeUtils.NodeState.InProgress)?.TechNode
        ?? tank.EquippedTechNode ?? tank.TechTreeInfo.Roots[0];

    /// <summary>Selects the next node if there is only one, and flashes all that were unlocked.</summary>
    private void SelectNext(TankData.TechTree.Node node)
    {
        if (node.Children is [var next])
            _selected = next;
        foreach (var child in node.Children ?? [])
            _board[child].Flash();
        Refresh();
    }

    /// <summary>Flashes the path to another node and selects it.</summary>
    private void Lead(TankData.TechTree.Node node)
    {
        var from = _selected ?? node.Path.Last();
        var (deeper, bound) = from.Depth > node.Depth ? (from, node.Depth) : (node, from.Depth);
        foreach (var step in deeper.Path.Where(step => step.Depth >= bound))
            _board[step].Flash();
        SelectNode(node);
    }

    private static void Explain(LocalizationKey title, LocalizationKey story) => App.ScreenManager?.DescriptionPopUp.SetUp(title, story);

    private void Convert()
    {
        var window = App.ScreenManager!.Take<ConvertTechPointsWindow>();
        App.ScreenManager!.AppendWindow(window);
        window.SetUp(_shown!);
    }
}
