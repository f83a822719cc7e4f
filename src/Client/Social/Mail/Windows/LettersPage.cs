/*
 * Keeps the list and the open letter in step with App.Mailbox. Refresh rebuilds the list only when
 * the mailbox's revision has changed; SetUpEmail then picks a letter, and Select marks it as read
 * and lays out its text and gifts. ShowSelected derives what is visible from _currentItem and its
 * status, so it has to run after either changes.
 */
using System.Collections;
using Duskroll.Career;
using Duskroll.Crates.Windows;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Mail.Windows;

/// <summary>Mail page with the list of letters and the selected one with its attachments.</summary>
public sealed partial class LettersPage : MailPage
{
    /// <summary>
    /// Revision that the list was built from; -1 means none, which makes the next Refresh build it.
    /// </summary>
    private int _revision = -1;
    private Email.UserEmail? _currentItem;

    public override string Caption => Texts.Letters;

    public override int Order => 10;

    public override int NewCount => App.Mailbox.Waiting;

    /// <summary>Unread letters come first, then those with rewards to collect, then the others; each group newest first.</summary>
    public static int EmailSort(Email.UserEmail a, Email.UserEmail b)
    {
        var (one, other) = (Place(a), Place(b));
        return one != other ? one.CompareTo(other) : b.startTime.CompareTo(a.startTime);

        // Relies on the numeric order of the status constants: anything above EMAIL_READ is folded
        // into it, so those letters share the last group and sort by date alone.
        static int Place(Email.UserEmail letter) => Math.Min(letter.status, Email.EMAIL_READ);
    }

    public override void Refresh(LocalProfile profile)
    {
        if (_revision != App.Mailbox.Revision)
            SetUpEmail();
        foreach (var row in _list.Rows)
            row.Refresh();
        ShowSelected();
    }

    /// <summary>The next visit sorts the list again, and opens the first letter.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        (_revision, _currentItem) = (-1, null);
    }

    private void SetUpEmail()
    {
        _revision = App.Mailbox.Revision;
        var letters = App.UserEmails.Order(Comparer<Email.UserEmail>.Create(EmailSort)).ToList();
        _list.Show(letters, (row, letter) => row.Setup(letter, Select));
        // The server may have sent the same letter again.
        var kept = letters.Find(letter => letter.emailId == _currentItem?.emailId);
        // Cleared so that Select doesn't return early for a kept letter, which is then laid out
        // again. With no letters it stays null, and ShowSelected shows the notice instead.
        _currentItem = null;
        if ((kept ?? letters.FirstOrDefault()) is { } first)
            Select(first);
    }

    private void Select(Email.UserEmail letter)
    {
        // A click on the open letter must not replay its drop.
        if (letter == _currentItem)
            return;
        _currentItem = letter;
        if (letter.status == Email.EMAIL_UNREAD)
        {
            App.MarkUserEmailAsRead(letter);
            // Set here without waiting for an answer. A letter with attachments goes on to the
            // collectable status, which brings up the button and the gifts.
            letter.status = letter.annex != null ? Email.EMAIL_AVAILABLE_REWARD : Email.EMAIL_READ;
            App.UserProfile?.Touch();
        }
        _sheet.Lay(letter);
        _gifts.Lay(letter);
        // Comes after the sheet's Lay, which hides the stamp that this call may show again.
        ShowSelected();
    }

    private void ShowSelected()
    {
        foreach (var row in _list.Rows)
            row.IsChosen = row.EmailData == _currentItem;
        (_sheet.Active, _noMail.Active) = (_currentItem != null, _currentItem == null);
        _getBtn.Active = _currentItem?.status == Email.EMAIL_AVAILABLE_REWARD;
        _sheet.IsReceived = _currentItem?.status == Email.EMAIL_RECEIVED_REWARD;
        _gifts.Active = _getBtn.Active;
        _code.Active = App.ActivityData.cdkeyEnabled;
    }

    /// <summary>Collects the attachments of the current letter, even when another is selected before the answer.</summary>
    private IEnumerator OnGetBtnClick()
    {
        if (_currentItem is not { status: Email.EMAIL_AVAILABLE_REWARD, annex: { } gift } letter || App.UserProfile is not { } profile)
            yield break;
        // Worked out before the wait, with the same ForWhoHas call that LetterGifts uses for
        // display.
        var annex = gift.ForWhoHas(profile);
        var request = App.ReceiveEmailReward(letter.emailId);
        yield return request;
        var crates = request.Demand();
        // Ids are compared, not references, since SetUpEmail may have put a new object for the
        // same letter in place during the wait. The gain below doesn't depend on this check.
        if (this.Exists() && ActiveInScene && letter.emailId == _currentItem?.emailId)
            _gifts.FlyOff();
        profile.GainSilently(() => profile.ApplyAnnexReward(annex, crates, App.ScreenManager?.Take<ClanWarClaimRewardPopUp>()));
    }

    private static void OpenCodes()
    {
        if (App.ScreenManager is { } menus)
            menus.AppendWindow(menus.Take<ExchangeCodePopUp>());
    }
}
