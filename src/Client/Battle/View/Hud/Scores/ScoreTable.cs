using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud.Scores;

/// <summary>The rows of all players; in a team match the own team's come first and a bar divides the two.</summary>
public sealed class ScoreTable(Func<BattleStatusPlayerInfo>? makeRow = null) : Widget
{
    public const int NumPlayers = 8;
    public const int NumTeamPlayers = 4;

    /// <summary>Below the heads and the first team's rows.</summary>
    private const int DivisionPlace = NumTeamPlayers + 1;

    private readonly BattleStatusPlayerInfo[] _listItem = new BattleStatusPlayerInfo[NumPlayers];
    private VerticalLayout _lines = null!;
    private Widget _head = null!;
    private Widget _teamDivisionBar = null!;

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

    /// <summary>For a glance while something else matters.</summary>
    public bool IsSmall
    {
        set
        {
            _head.Active = !value;
            _lines.Spacing = value ? 1 : 3;
            _teamDivisionBar.Height = value ? 8 : 14;
            foreach (var row in _listItem)
                row.IsSmall = value;
        }
    }

    protected override void Build()
    {
        for (var i = 0; i < NumPlayers; i++)
            _listItem[i] = makeRow?.Invoke() ?? new BattleStatusPlayerInfo();
        Components.Add(_lines = new VerticalLayout { Spacing = 3 });
        Children =
        [
            _head = BattleStatusPlayerInfo.MakeHead(),
            .. _listItem,
            _teamDivisionBar = new Widget
            {
                Height = 14, Active = false,
                Children = [new Panel(new PanelStyle(Look.Line)) { Anchor = new(new Vector2(0, 0.5f), new Vector2(1, 0.5f)), Height = 2 }],
            },
        ];
    }
}
