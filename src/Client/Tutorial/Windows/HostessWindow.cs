using Duskroll.Crates;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Tutorial.Windows;

/// <summary>Wren comes in from the side and tells the next step, one message at a time. With the last one the control that she speaks of
/// lights up.</summary>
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

    /// <summary>What the last message is about.</summary>
    public Widget? About { get; private set; }

    /// <summary>The player has pressed that instead of listening to the end.</summary>
    public bool IsAboutChosen { get; private set; }

    /// <summary>Whether that is being said.</summary>
    public bool IsLast => _currentMessage >= _messagesSequence.Count - 1;

    /// <summary>It lies over the screen that is open, and disturbs nothing there.</summary>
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

    /// <summary>The first press shows the words at once, the next one goes on.</summary>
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

    /// <summary>She steps aside, and her screen is gone without anybody noticing: what lies below was never left.</summary>
    public override void Dismiss()
    {
        App.ScreenManager?.Forget(OwnScreen);
        base.Dismiss();
        _hasMessagesShow = false;
    }

    /// <summary>What is lit can be pressed, as everybody tries to.</summary>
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
        Face();
    }
}
