using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Tower.Windows;

/// <summary>The row of cards on a floor of the tower. They fly in from below one after the other, and out again after the choice.</summary>
public sealed class CardWindow : Widget
{
    private const float Step = 191;
    private const float FlyTime = 0.3f;
    private const float Pause = 0.07f;
    private const float Below = 900;

    private readonly List<TowerCard> _cards = [];
    private bool _isTest;

    /// <summary>Called with the index of the chosen card.</summary>
    public Action<int>? Chosen { get; init; }

    /// <summary>True while a card can be chosen.</summary>
    public bool IsOpen
    {
        get;
        set
        {
            field = value;
            _cards.ForEach(card => card.IsOpen = value);
        }
    }

    public TowerCard this[int index] => _cards[index];

    /// <summary>Reveals the cards, for the gallery.</summary>
    [Unused]
    public void ChangeTestState(bool isOn) => _isTest = isOn;

    public void SetUp(FortuneTower tower)
    {
        StopRoutines();
        App.GarageAudio?.Stop();
        var (cards, plan) = (tower.currentRewards ?? [], App.ActivityData.fortuneTowerConfig);
        while (_cards.Count < cards.Count)
        {
            var index = _cards.Count;
            var card = new TowerCard { Anchor = Anchor.TopLeft, Clicked = () => Chosen?.Invoke(index) };
            _cards.Add(card);
            Object.AddChild(card.Object);
        }
        for (var i = 0; i < _cards.Count; i++)
        {
            _cards[i].Active = i < cards.Count;
            if (i >= cards.Count)
                continue;
            _cards[i].Position = new(i * Step, 0);
            _cards[i].Deal(cards[i], plan?.IsRich(tower.level) == true, plan?.IsRichest(tower.level) == true);
            if (_isTest && !cards[i].death)
                _cards[i].LieOpen();
        }
        IsOpen = true;
    }

    public void FlyIn()
    {
        App.GarageAudio?.PlayMineCleanCardShow();
        StartRoutine(Move(isComing: true));
    }

    public void Sink() => StartRoutine(Move(isComing: false));

    /// <summary>Disables and dims all cards, except for one, while another decision is pending.</summary>
    public void SetDimmed(bool isDimmed, int except = -1)
    {
        IsOpen = !isDimmed;
        for (var i = 0; i < _cards.Count; i++)
            _cards[i].SetDimmed(isDimmed && i != except);
    }

    private IEnumerator Move(bool isComing)
    {
        var shown = _cards.Where(static card => card.Active).ToList();
        var time = FlyTime + (Pause * shown.Count);
        for (var passed = 0f; passed < time; passed += Clock.UnscaledDelta)
        {
            Place(passed);
            yield return null;
        }
        Place(time);

        void Place(float passed)
        {
            for (var i = 0; i < shown.Count; i++)
            {
                var part = Maths.Clamp01((passed - (i * Pause)) / FlyTime);
                var way = isComing ? (1 - part) * (1 - part) : part * part;
                shown[i].Depth = Below * way;
            }
        }
    }
}
