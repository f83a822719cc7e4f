using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View;

/// Shows the accolades of a battle one after the other. While it is switched off, new ones are dropped.
public sealed class AccoladesManager : Widget
{
    private readonly Queue<ShowAccoladeMessage> _toShow = new();
    private readonly Dictionary<KillAccolades, KillAccolade> _accolades = [];
    private KillAccolade? _showing;

    /// Gives an accolade its display; one without is never shown.
    public void Add(KillAccolades accolade, KillAccolade display)
    {
        _accolades.Add(accolade, display);
        display.Active = false;
        Object.AddChild(display.Object);
    }

    /// Queues an accolade. The message is the text of those that have none of their own.
    public void ShowAccolade(KillAccolades accolade, int score, string message)
    {
        if (Enabled && _accolades.ContainsKey(accolade))
            _toShow.Enqueue(new(accolade, score, message));
    }

    protected override void OnFrame()
    {
        if (_toShow.Count == 0 || _showing is { Active: true })
            return;
        var next = _toShow.Dequeue();
        _showing = _accolades[next.Accolade];
        switch (next.Accolade)
        {
            case KillAccolades.Score or KillAccolades.DiamondPickUp or KillAccolades.CoinPickUp or KillAccolades.GasPickUp:
                _showing.SetText($"{next.Score}");
                break;
            case KillAccolades.BattleObjective or (>= KillAccolades.FlagStolen and <= KillAccolades.FlagCaptured):
                _showing.SetText(next.Message);
                break;
        }
        _showing.Active = true;
    }

    private readonly record struct ShowAccoladeMessage(KillAccolades Accolade, int Score, string Message);
}
