/*
 * Shows one chat message with its author and rank, and collects the reason for a report. Setup
 * must run first, because muting and reporting both read the message it stores. The choice goes
 * through Select, which also decides whether the report can be submitted. Muting changes the local
 * ban list at once, while the report waits for an answer.
 */
using System.Text.Json.Nodes;
using Duskroll.Core.Languages;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Ui;

namespace Duskroll.Social.Chat.Windows;

/// <summary>Reports a message to the moderators. The player can also mute its author for a day.</summary>
public sealed partial class ReportAbuseWindow : Window
{
    private const int MuteHours = 24;

    private MessageInfo? _reported;
    private AbuseReason? _selected;

    public void Setup(MessageInfo message)
    {
        _reported = message;
        Select(null);
        _player.Text = message.PlayerName;
        _message.Text = Wording.Quote(message.Message.Trim());
        _rank.Picture = RankOf(message);
        _mute.IsOn = Host.Get<PlayerBanList>().IsBanned(message.RequestorPublicID);
    }

    private void ItemSelected(AbuseReason reason) => Select(reason);

    private void Select(AbuseReason? reason)
    {
        _selected = reason;
        _submitButton.Interactable = reason != null;
        foreach (var item in _items)
            item.Selected(item.ItemReason == reason);
    }

    /// <summary>Mutes the author regardless of the report. 0 hours unmutes.</summary>
    private void MuteUser(int muteHours)
    {
        var (mutes, player) = (Host.Get<PlayerBanList>(), _reported!.RequestorPublicID);
        // The comparison with 0 comes first, so this stops when the wanted state already holds: 24
        // hours for a muted player, or 0 for one who isn't. A repeated call therefore doesn't move
        // the end of a running mute.
        if (mutes.IsBanned(player) == muteHours > 0)
            return;
        Log.Info($"mute user {player} {muteHours}");
        mutes.Ban(player, Clock.Source.GetUtcNow().UtcDateTime.AddHours(muteHours));
        mutes.Save();
        Host.Scenes.Find<MessagesController>()?.UpdateShieldContent();
    }

    private System.Collections.IEnumerator ReportAbuse()
    {
        var (player, message) = (_reported!.RequestorPublicID, _reported.Message);
        Log.Info($"report abuse {_selected} {player}");
        var report = App.ReportAbuse(player, _selected, new JsonObject { ["sentMessage"] = message });
        yield return report;
        // A failed request and a negative answer end alike: the window stays open with its choice,
        // so the player can try again.
        if (report is { IsFaulted: false, Result: true })
        {
            BackIfOnTop();
            App.ShowMessage(Texts.ReportThanks);
        }
        else
        {
            App.ShowWarningMessage(Texts.ReportLost);
        }
    }
}
