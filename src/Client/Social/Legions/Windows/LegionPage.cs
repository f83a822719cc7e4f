/*
 * Shows the player's own legion behind three tabs, war at 0, members at 1 and chat at 2, or the
 * ways in when there is no legion. Refresh lets ShowTabs settle the visible tab first, then
 * rebuilds the row data and reloads the list. The list asks back through IRowSource, whose answers
 * depend on the open tab. Leaving takes two passes through LeaveClan, linked by _isSureToLeave.
 */
using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Players.Windows;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Legions.Windows;

/// <summary>The player's own legion: current war, chat of the war and members.</summary>
public sealed partial class LegionPage : ProfileWidget, IRowSource
{
    private List<ClanWarMemberCell.ClanWarMemberEntry> _fighters = [];
    private List<LegionMember> _members = [];
    private bool _isSureToLeave;

    private bool ShowsWar => _tabs.Open == 0;

    int IRowSource.RowCount => ShowsWar ? _fighters.Count : _members.Count;

    float IRowSource.GetRowHeight(int index) => ShowsWar ? 63 : 79;

    Widget IRowSource.GetRow(RecyclingList list, int index)
    {
        if (ShowsWar)
        {
            var fighter = list.Take<ClanWarMemberCell>();
            fighter.Setup(_fighters[index], index + 1, _fighters[0].Member.contribution);
            return fighter;
        }
        var row = list.Take<LegionMemberRow>();
        // Without a profile or legion the level falls back to 1, so the row can still be built.
        var level = App.UserProfile is { PlayerClan: { } dealings } profile ? dealings.GetPlayerLevel(profile.PublicId) : 1;
        row.Show(_members[index], _members[index].CanBeEditedBy(level, App.Clan));
        return row;
    }

    protected override void OnEnabled()
    {
        App.UpdatePlayerClan();
        Host.Scenes.Find<ClanWarController>()?.UpdateClanWar();
        // The lower of the two levels decides: with 5 to join and 8 to found, level 5 completes
        // the tutorial.
        if (App.UserProfile is { } profile)
            profile.LegionTutorialDone = profile.PlayerLevel.Level >= Math.Min(App.Clan.MinLevelToJoinClan, App.Clan.MinLevelToCreateClan);
    }

    protected override void Refresh(LocalProfile profile)
    {
        _war.Show(profile);
        var clan = profile.PlayerClan?.Clan;
        ShowTabs(clan != null);
        (_info.Active, _withoutLegion.Active) = (clan != null, clan == null);
        if (clan == null)
        {
            ShowWaysIn(profile);
            return;
        }
        ShowClan(clan, profile);
        (_fighters, _members) = (ClanWarMemberCell.ClanWarMemberEntry.OfWar(), LegionMember.Of(clan));
        _list.Reload();
    }

    /// <summary>Without a war only the members have a tab.</summary>
    private void ShowTabs(bool hasClan)
    {
        const int Chat = 2;
        (_tabs.Tabs[0].Active, _tabs.Tabs[Chat].Active) = (App.ClanWar != null, App.ClanWar?.chatId != null);
        // Leaves a tab that has just been hidden, such as the war tab once the war is gone. This
        // must come before the next assignment, which derives the visible pane from the open tab.
        if (!_tabs.OpenTab.Active)
            _tabs.Open = 1;
        (_tabs.Active, _list.Active, _warChat.Active) = (hasClan, hasClan && _tabs.Open != Chat, hasClan && _tabs.Open == Chat);
    }

    /// <summary>Asks for confirmation and leaves the legion. Nothing changes when the server refuses.</summary>
    private IEnumerator? LeaveClan()
    {
        if (App.UserProfile is not { PlayerClan.Clan: { } clan } profile)
            return null;
        // The first pass only asks and returns null, as there is nothing to wait for; the
        // confirmed second pass sends the request.
        if (!_isSureToLeave)
        {
            var question = Texts.LeaveQuestion.GetLocalized(Markup.Escape(clan.name ?? ""));
            // An owner also learns who takes over, or that the legion ends when no named member
            // matches heirId.
            if (clan.ownerPublicID == profile.PublicId)
                question += " " + (clan.members?.Find(member => member.publicId == clan.heirId)?.name is { } heir
                    ? Texts.HeirLeads.GetLocalized(Markup.Escape(heir))
                    : Texts.EndsWithYou);
            if (clan.membershipCount > 1)
                question += " " + Texts.NoWayBack.GetLocalized($"{App.Clan.CooldownAfterDelete}");
            PopUp.Build().WithChoice(Texts.LeaveLegion, question, Texts.Stay, Texts.YesLeave, ConfirmLeaveClan).WithProfile().Show();
            return null;
        }
        // Cleared before the request, so that a later click asks again even if this one fails.
        _isSureToLeave = false;
        return App.LeaveClan(clan.publicId).Then(_ =>
        {
            profile.PlayerClan.Clan = null;
            profile.ClanId = UniqueId.Empty;
            profile.ClanFinishedUpdate(true);
        });
    }

    private void ConfirmLeaveClan()
    {
        // Set before the click, or LeaveClan would ask once more.
        _isSureToLeave = true;
        _leave.Click();
    }
}
