/*
 * Keeps a row of crate slots in step with the profile. Build creates the slot widgets, and Refresh
 * fills them from the profile's records, after asking the server for the slots of a new profile
 * and, where due, placing the tutorial's crate. Both of these write to the profile's slots and not
 * to the widgets, so a crate becomes visible only through the loop in Refresh.
 */
using Duskroll.Battle.Net;
using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

/// <summary>The slots with won crates on the home screen.</summary>
public sealed class ChestsController : ProfileWindow
{
    private const int FirstLevel = 3;
    private const float FirstMiddle = 940;
    private const float Step = 129.7f;

    private readonly Widget _shelf = new() { Anchor = Anchor.Fill, StopsPointer = false };
    private ChestItemUI[] _chests = [];
    /// <summary>
    /// The profile of the last refresh. It is set before the request is sent, so further refreshes
    /// with the same profile don't repeat it.
    /// </summary>
    private LocalProfile? _player;

    protected override Animator? MakeMotion() => WindowMotion.Slide(this, new(0, -80));

    protected override void Build()
    {
        _chests = [.. Enumerable.Range(0, App.UserProfileData.ChestSlots).Select(static slot => new ChestItemUI(slot))];
        // Slot i has its middle at 940 + i * 129.7, so slot 2 is centred on 1199.4; half the width
        // is subtracted to get its edge.
        for (var i = 0; i < _chests.Length; i++)
            (_chests[i].Anchor, _chests[i].Position) = (Anchor.BottomLeft, new(FirstMiddle + (i * Step) - (_chests[i].Width / 2), 30));
        _shelf.Children = _chests;
        Children = [_shelf];
    }

    protected override void Refresh(LocalProfile profile)
    {
        if (profile != _player)
        {
            _player = profile;
            if (profile.ChestsTutorialDone)
                UpdateChestSlots(profile);
        }
        _shelf.Active = profile.PlayerLevel.Level >= FirstLevel;
        if (profile.ChestSlots is not { } slots)
            return;
        // Has to come before the loop, so that the crate put into the first slot is shown by the
        // same refresh.
        if (_shelf.Active && !profile.ChestsTutorialDone && profile.Stats.Battles > TankNetworkManager.BattlesBeforeTutorialChest)
            HandleTutorialChest(slots);
        // The two counts can differ, so the smaller one limits the loop. An empty record clears
        // its widget.
        for (var i = 0; i < Math.Min(_chests.Length, slots.Count); i++)
            _chests[i].SetUp(slots[i] is { } slot ? App.Chests.Get(slot.ItemId) : null);
    }

    /// <summary>Highlights a won crate.</summary>
    public void PointOut()
    {
        if (Array.Find(_chests, IsWon) is { } crate)
            Spotlight.PointAt(crate);

        static bool IsWon(ChestItemUI chest) =>
            chest is { ActiveInScene: true, State: not (ChestItemUI.ChestState.Empty or ChestItemUI.ChestState.Premium) };
    }

    /// <summary>Only the server knows which crates the last battles have brought.</summary>
    private static void UpdateChestSlots(LocalProfile profile) => App.GetChestSlots().Then(answer =>
    {
        if (answer?.chestSlots is { } slots)
            profile.ChestSlots?.InitializeChestSlots(slots);
    });

    /// <summary>Adds the tutorial's crate, whose contents are part of the game's data.</summary>
    private static void HandleTutorialChest(UserChestSlots slots)
    {
        // Comparing the ids makes repeated refreshes harmless: once the crate is in the first
        // slot, it isn't created again. An empty slot also differs from the id and is filled.
        if (App.TutorialChestData is { } chest && slots.Count > 0 && slots[0]?.ItemId != chest.UniqueId)
            slots[0] = new(chest.UniqueId, null, null, null, ChestData.Type.Common);
    }
}
