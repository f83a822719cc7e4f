using Duskroll.Crates;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Tutorial.Windows;

/// <summary>Wren explains the next step of the tutorial in a series of messages. The last one highlights a control.</summary>
public sealed partial class HostessWindow : Window
{
    private static readonly Dictionary<TutorialPhase, LocalizationKey[]> _tutorialMessages = new()
    {
        [TutorialPhase.FirstSession2] = [Texts.Welcome, Texts.SilverInPocket],
        [TutorialPhase.FirstSession4] = [Texts.FirstBattleBetter, Texts.FirstBattle],
        [TutorialPhase.Armory1] = [Texts.ArmoryWay],
        [TutorialPhase.Armory2] = [Texts.ArmoryChoose],
        [TutorialPhase.Armory3] = [Texts.ArmoryDone],
        [TutorialPhase.Customs1] = [Texts.Customs],
        [TutorialPhase.Duroz1] = [Texts.Tanks],
        [TutorialPhase.DailyMission] = [Texts.Missions],
        [TutorialPhase.League1] = [Texts.League],
        [TutorialPhase.Chests] = [Texts.Crate],
        [TutorialPhase.PowerUps] = [Texts.Cards, Texts.CardsPlace],
        [TutorialPhase.ClanTutorial] = [Texts.Legion],
        [TutorialPhase.TechTree] = [Texts.Tech],
        [TutorialPhase.Inventory] = [Texts.Loadout],
        [TutorialPhase.Ammo] = [Texts.Shells],
        [TutorialPhase.BattlePack] = [Texts.BattlePack],
        [TutorialPhase.FreeBuff] = [Texts.FreePaint],
        [TutorialPhase.MultiPacksBuyTank] = [Texts.TankInParts],
    };

    private List<string> _messagesSequence = [];
    private int _currentMessage;
    private bool _hasMessagesShow;

    /// <summary>The control that the last message refers to.</summary>
    public Widget? About { get; private set; }

    /// <summary>True when the player has clicked the control instead of finishing the messages.</summary>
    public bool IsAboutChosen { get; private set; }

    /// <summary>True during the last message.</summary>
    public bool IsLast => _currentMessage >= _messagesSequence.Count - 1;

    /// <summary>Its own screen, above the open one.</summary>
    public UIScreen OwnScreen => field ??= new SceneObject("Hostess").Add(new UIScreen { Windows = { this }, AllowEscape = false });

    public void Setup(TutorialPhase phase, Widget? about = null)
    {
        (About, IsAboutChosen) = (about, false);
        var tank = App.UserProfile?.EquippedTank?.Title ?? "";
        var price = $"{BattlePackManager.Instance?.CurrentPack?.CostToOpen:N0}";
        SetMessages([.. _tutorialMessages.GetValueOrDefault(phase, []).Select(message => message.GetLocalized(tank, price))]);
    }

    public void SetMessages(List<string> messages) => (_messagesSequence, _hasMessagesShow) = (messages, true);

    public override void Show()
    {
        if (!_hasMessagesShow)
            Log.Warning("The HostessWindow should have messages set before calling Show");
        _currentMessage = 0;
        base.Show();
        UpdateWindow();
    }

    /// <summary>Completes the typewriter effect, or shows the next message.</summary>
    public void NextMessage()
    {
        if (!_message.IsWritten)
        {
            _message.Finish();
            return;
        }
        _currentMessage++;
        UpdateWindow();
    }

    /// <summary>Removes the screen without an event for the one below, which stayed visible.</summary>
    public override void Dismiss()
    {
        App.ScreenManager?.Forget(OwnScreen);
        base.Dismiss();
        _hasMessagesShow = false;
    }

    /// <summary>Called by a click on the highlighted control.</summary>
    private void ChooseAbout()
    {
        IsAboutChosen = true;
        Dismiss();
    }

    private void UpdateWindow()
    {
        if (_currentMessage >= _messagesSequence.Count)
        {
            Dismiss();
            return;
        }
        _message.Write(_messagesSequence[_currentMessage]);
        _next.Text = IsLast ? Texts.Ok : Texts.Next;
        _next.Style = IsLast ? Look.Main : Look.Quiet;
        _dots.Show(_messagesSequence.Count, _currentMessage);
        PlaceWren();
    }
}
