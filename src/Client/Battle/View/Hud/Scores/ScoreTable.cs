using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud.Scores;

/// <summary>Table of all players. In team matches the player's own team is above a divider.</summary>
public sealed class ScoreTable(Func<BattleStatusPlayerInfo>? makeRow = null) : Widget
{
    public const int NumPlayers = 8;
    public const int NumTeamPlayers = 4;

    /// <summary>Index of the divider, after the heading and the first team's rows.</summary>
    private const int DivisionPlace = NumTeamPlayers + 1;

    private readonly BattleStatusPlayerInfo[] _listItem = new BattleStatusPlayerInfo[NumPlayers];
    private VerticalLayout _lines = null!;
    private Widget _head = null!;
    private Widget _teamDivisionBar = null!;
    private Label _order = null!;
    private bool _isSmall;

    public IReadOnlyList<BattleStatusPlayerInfo> Rows => _listItem;

    public bool IsDivided
    {
        get => _teamDivisionBar.Active;
        set
        {
            _teamDivisionBar.Object.SiblingIndex = DivisionPlace;
            _teamDivisionBar.Active = value;
        }
    }

    /// <summary>Shows that players are ranked by survival instead of score, for modes without respawns.</summary>
    public bool IsByLife
    {
        set
        {
            _order.Active = value;
            ShowHead();
        }
    }

    /// <summary>Compact layout for the respawn screen.</summary>
    public bool IsSmall
    {
        set
        {
            _isSmall = value;
            ShowHead();
            _lines.Spacing = value ? 1 : 3;
            _teamDivisionBar.Height = value ? 8 : 14;
            foreach (var row in _listItem)
                row.IsSmall = value;
        }
    }

    /// <summary>A small table shows only the note about the ranking.</summary>
    private void ShowHead()
    {
        _head.Active = !_isSmall || _order.Active;
        _head.Height = _isSmall ? 24 : 34;
        foreach (var column in _head.Children.Where(column => column != _order))
            column.Active = !_isSmall;
    }

    protected override void Build()
    {
        for (var i = 0; i < NumPlayers; i++)
            _listItem[i] = makeRow?.Invoke() ?? new BattleStatusPlayerInfo();
        _head = BattleStatusPlayerInfo.MakeHead();
        _head.Object.AddChild((_order = new Label(Texts.ByLife, Look.Caption)
        {
            Anchor = Anchor.Fill, Margins = new(18, 0), Wraps = false, Active = false,
        }).Object);
        Components.Add(_lines = new VerticalLayout { Spacing = 3 });
        Children =
        [
            _head,
            .. _listItem,
            _teamDivisionBar = new Widget
            {
                Height = 14, Active = false,
                Children = [new Panel(new PanelStyle(Look.Line)) { Anchor = new(new Vector2(0, 0.5f), new Vector2(1, 0.5f)), Height = 2 }],
            },
        ];
    }
}
