using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud;
using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Battle.View;

/// <summary>Queue of accolades, shown one after the other. While it is disabled, new ones are dropped.</summary>
public sealed class AccoladesManager : Widget
{
    private readonly Queue<ShowAccoladeMessage> _toShow = new();
    private readonly Dictionary<KillAccolades, KillAccolade> _accolades = [];
    private KillAccolade? _showing;

    /// <summary>Screen area of the current accolade; empty when there is none.</summary>
    public Rect Covered => _showing is { Active: true } ? _showing.Covered : default;

    /// <summary>Creates a manager with displays for all accolades of a battle.</summary>
    public static AccoladesManager ForBattle()
    {
        var manager = new AccoladesManager { Anchor = Anchor.Top };
        Add(KillAccolades.DoubleKill, Texts.DoubleKill, Look.Amber, "kills");
        Add(KillAccolades.TripleKill, Texts.TripleKill, Look.Amber, "kills");
        Add(KillAccolades.QuadKill, Texts.QuadKill, Look.Amber, "kills");
        Add(KillAccolades.MultiKill, Texts.MultiKill, Look.Amber, "kills");
        Add(KillAccolades.Revenge, Texts.Revenge, Look.Enemy, "revenge");
        Add(KillAccolades.OneShot, Texts.OneShot, Look.Amber, "kills");
        Add(KillAccolades.FirstKill, Texts.FirstKill, Look.Amber, "kills");
        Add(KillAccolades.Assist, Texts.Assist, Look.Ally, null);
        Add(KillAccolades.Score, Texts.Score, Look.Gold, null, 1.2f);
        Add(KillAccolades.HealthPickUp, Texts.Repaired, Look.Good, null);
        Add(KillAccolades.FireRatePowerUp, Texts.FireRate, Look.Amber, null);
        Add(KillAccolades.DamagePowerUp, Texts.Damage, Look.Amber, null);
        Add(KillAccolades.DiamondPickUp, Texts.Score, Look.Gold, "gold", 1.2f);
        Add(KillAccolades.CoinPickUp, Texts.Score, Look.Ink, "silver", 1.2f);
        Add(KillAccolades.GasPickUp, Texts.Score, Look.Good, "fuel", 1.2f);
        Add(KillAccolades.BattleObjective, null, Color.White, null, 4, 32);
        Add(KillAccolades.FlagStolen, null, Look.Ink, "flag");
        Add(KillAccolades.FlagDropped, null, Look.Ink, "flag");
        Add(KillAccolades.FlagRecovered, null, Look.Ink, "flag");
        Add(KillAccolades.FlagCaptured, null, Look.Ink, "flag");
        return manager;

        void Add(KillAccolades kind, LocalizationKey? text, Color color, string? icon, float time = 1.8f, float size = 42) =>
            manager.Add(kind, new KillAccolade(icon == null ? null : Icons.Get(icon), text, color, size) { ShowTime = time });
    }

    /// <summary>Registers the display of an accolade; accolades without one are ignored.</summary>
    public void Add(KillAccolades accolade, KillAccolade display)
    {
        _accolades.Add(accolade, display);
        display.Active = false;
        Object.AddChild(display.Object);
    }

    /// <summary>Queues an accolade. <paramref name="message"/> is the text for those without a fixed one.</summary>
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
        // Otherwise news of flags would be outdated when several things happen at once.
        _showing.IsBrief = _toShow.Count > 0;
        _showing.Active = true;
    }

    private readonly record struct ShowAccoladeMessage(KillAccolades Accolade, int Score, string Message);
}
