using System.Collections;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Social.Mail;
using static Duskroll.Social.Linking.LinkAccountBase;

namespace Duskroll.Social.Linking;

/// <summary>Ties the player's account to one service outside: finds out who he is there and to which account that leads, links it or
/// takes the link away, and has this device play the account that was found. It does one thing at a time.</summary>
public abstract class LinkAccountBase<T> : AccountManager<T>, ILinkAccount where T : Component, new()
{
    private const float SilentDelay = 2;

    /// <summary>A service that has said nothing by then says nothing any more.</summary>
    private const float LongestSilence = 20;

    /// <summary>So long somebody looks for his password. Then he may begin again.</summary>
    private const float LongestLogin = 180;

    private const float LongestFarewell = 5;

    private UniqueId _linkedAccountId;
    private Profile? _linkedUser;
    private DelayedCall? _scheduled;
    private bool _isLeaving;

    /// <summary>Counts what was begun: an answer to something older comes too late.</summary>
    private int _turn;

    public event Action<LinkState>? OnStateChangeEvent;

    public event Action<LinkFail>? OnLinkFailEvent;

    /// <summary>None where this game can't reach the service.</summary>
    public abstract SocialPlatform? Platform { get; }

    public LinkState State { get; private set; }

    /// <summary>His own account is the one that is played now.</summary>
    public Profile? LinkedUser => _linkedUser is { } user && user.PublicId == App.UserProfile?.PublicId ? App.UserProfile : _linkedUser;

    /// <summary>Whether the service asks the player in a window of its own.</summary>
    protected abstract bool HasNativeLogin { get; }

    /// <summary>Whether a sign-in that leads nowhere is linked without asking.</summary>
    protected virtual bool AutoLink => false;

    private static Preferences Kept => Host.Current.Get<Preferences>();

    private string LastAuthResultSaveKey => $"LastSocialAuthResult{Platform!.GetType().Name}";

    private string ValidUserSaveKey => $"ValidUser{Platform!.GetType().Name}";

    private bool IsBusy => State is LinkState.Authenticating or LinkState.Linking || _isLeaving;

    /// <summary>He signs in himself, whatever became of it the last time.</summary>
    public void ShowNativeLogin()
    {
        if (!HasNativeLogin || IsBusy)
            return;
        SocialExtension.ShowNativeLogin(Platform, Await(LongestLogin));
    }

    public void LinkUser()
    {
        if (State == LinkState.Empty)
            StartRoutine(LinkAccountTask(Begin(LinkState.Linking)), End);
    }

    /// <summary>Has this device play the account that was found. One that was only remembered is looked up first.</summary>
    public void LoadLinkedUser()
    {
        if (IsBusy)
            return;
        if (_linkedAccountId != UniqueId.Empty)
            StartRoutine(Play(_linkedAccountId));
        else
            StartRoutine(AutoLoad(Begin(LinkState.Authenticating)), End);
    }

    public void Logout()
    {
        if (Platform is not { Authenticated: true })
            return;
        Begin(LinkState.LoginNeeded);
        SocialExtension.Deauthenticate(Platform);
        KeepAuthResult(isIn: false);
    }

    public Task? Remove() => IsBusy ? null : this.StartTask(RemoveAccountTask());

    protected abstract Task<AccountLinkData?> GetAccount(string socialId, string acessToken);

    protected abstract Task<UrResponseCode> LinkAccount(string socialId, string acessToken);

    protected abstract Task<UrResponseCode> RemoveAccount(string socialId, string acessToken);

    /// <summary>The account that was found on this device for the same sign-in.</summary>
    protected virtual ValidSocialUser? GetCachedValidatedAccount(string socialId) =>
        Json.Read<ValidSocialUser>(Kept.GetText(ValidUserSaveKey, "{}")) is { } known && known.socialId == socialId ? known : null;

    protected override void OnCreated()
    {
        base.OnCreated();
        _scheduled = After(SilentDelay, Authenticate);
        App.ServerSyncDone += AuthenticateSocial;
        if (Platform != null)
            Host.Get<Engine.Platform.PlatformServices>().SignIn.Revoked += OnRevoked;
    }

    protected override void OnDestroyed()
    {
        App.ServerSyncDone -= AuthenticateSocial;
        if (Platform != null)
            Host.Get<Engine.Platform.PlatformServices>().SignIn.Revoked -= OnRevoked;
        base.OnDestroyed();
    }

    /// <summary>Signs in unseen. Who went back, failed or signed out isn't bothered until he signs in himself.</summary>
    protected void Authenticate()
    {
        if (Platform is not { IsSupported: true } || IsBusy || App.UserProfile is not { } player || player.Id == UniqueId.Empty
            || (HasNativeLogin && Kept.GetInt(LastAuthResultSaveKey, 1) != 1))
            return;
        SocialExtension.Authenticate(Platform, Await(LongestSilence));
    }

    private void AuthenticateSocial()
    {
        _scheduled?.Cancel();
        Authenticate();
    }

    private void OnRevoked(string provider)
    {
        if (provider == Platform!.Provider)
            Begin(LinkState.LoginNeeded);
    }

    private int Begin(LinkState state)
    {
        _turn++;
        SetState(state);
        return _turn;
    }

    /// <summary>What takes the service's answer. None within these seconds is a no.</summary>
    private Action<bool> Await(float seconds)
    {
        var turn = Begin(LinkState.Authenticating);
        After(seconds, () => Answer(turn, isIn: false));
        return isIn => Answer(turn, isIn);
    }

    private void Answer(int turn, bool isIn)
    {
        if (turn != _turn || State != LinkState.Authenticating)
            return;
        // What follows has its own time.
        _turn++;
        AutenticationResponse(isIn);
    }

    private void AutenticationResponse(bool success)
    {
        KeepAuthResult(success);
        if (!success)
            SetState(LinkState.LoginNeeded);
        else if (GetCachedValidatedAccount(Platform!.UserId) is { } known && known.publicId != UniqueId.Empty
            && !IsUnlinked(known.publicId))
            StartRoutine(LoadProfile(_turn, UniqueId.Empty, known.publicId), End);
        else
            StartRoutine(GetAccountTask(_turn), End);
    }

    /// <summary>The server says that his account has no link of this kind any more: it may have been taken away on another
    /// machine.</summary>
    private bool IsUnlinked(UniqueId publicId) =>
        App.UserProfile is { } player && player.PublicId == publicId && !player.LinkedServices.Contains(Platform!.Provider);

    /// <summary>Whatever breaks off on the way, he can begin again.</summary>
    private void End(Routine routine)
    {
        if (routine.Error != null && State is LinkState.Authenticating or LinkState.Linking)
            Begin(LinkState.LoginNeeded);
    }

    /// <summary>Finds out to which account the sign-in leads.</summary>
    private IEnumerator GetAccountTask(int turn)
    {
        var proof = "";
        yield return RequestToken(turn, token => proof = token);
        if (proof == "")
            yield break;
        var found = GetAccount(Platform!.UserId, proof);
        yield return found;
        if (turn != _turn)
            yield break;
        if (found.IsFaulted)
        {
            SetState(LinkState.LoginNeeded);
        }
        else if (found.Result is not { } account)
        {
            SetState(LinkState.Empty);
            if (AutoLink)
                LinkUser();
        }
        else
        {
            KeepFound(account.publicId);
            yield return LoadProfile(turn, account.userId, account.publicId);
        }
    }

    private IEnumerator LoadProfile(int turn, UniqueId id, UniqueId publicId)
    {
        if (publicId == App.UserProfile!.PublicId)
        {
            ShowOwn();
            yield break;
        }
        var fetched = App.GetPublicUserProfile(publicId);
        yield return fetched;
        if (turn != _turn)
            yield break;
        if (fetched.Outcome is { } record)
        {
            (_linkedAccountId, _linkedUser) = (id, record.Create(App.UserProfileData));
            SetState(LinkState.Linked);
            yield break;
        }
        ForgetFound();
        SetState(LinkState.LoginNeeded);
    }

    private IEnumerator LinkAccountTask(int turn)
    {
        var proof = "";
        yield return RequestToken(turn, token => proof = token);
        if (proof == "")
            yield break;
        var linked = LinkAccount(Platform!.UserId, proof);
        yield return linked;
        if (turn != _turn)
            yield break;
        if (linked.IsFaulted)
        {
            SetState(LinkState.LoginNeeded);
            yield break;
        }
        if (linked.Result == UrResponseCode.SUCCESS)
        {
            var player = App.UserProfile!;
            KeepFound(player.PublicId);
            (player.AccountSynced, player.LinkedServices) = (true, [.. player.LinkedServices, Platform.Provider]);
            ShowOwn();
            yield break;
        }
        SetState(LinkState.Empty);
        OnLinkFailEvent?.Invoke(linked.Result switch
        {
            UrResponseCode.UR_FB_ACCOUNT_ALREADY_ASSOCIATED or UrResponseCode.UR_GC_ACCOUNT_ALREADY_ASSOCIATED
                or UrResponseCode.UR_APPLE_ACCOUNT_ALREADY_ASSOCIATED => LinkFail.SocialAlreadyLinked,
            UrResponseCode.DUROZ_ACCOUNT_ALREADY_SYNCED => LinkFail.GTAlreadyLinked,
            _ => LinkFail.InvalidInfos,
        });
    }

    /// <summary>The device stays on its account: without the link it is still there, and only there.</summary>
    private IEnumerator RemoveAccountTask()
    {
        _isLeaving = true;
        try
        {
            var proof = "";
            yield return RequestToken(_turn, token => proof = token);
            if (proof == "")
                yield break;
            var removed = RemoveAccount(Platform!.UserId, proof);
            yield return removed;
            if (removed.IsFaulted || removed.Result != UrResponseCode.SUCCESS)
                throw removed.Exception ?? new RefusedException();
            Begin(LinkState.LoginNeeded);
            ForgetFound();
            SocialExtension.Deauthenticate(Platform);
            KeepAuthResult(isIn: false);
        }
        finally
        {
            _isLeaving = false;
        }
        App.ResyncServer();
    }

    /// <summary>Whatever else the sign-in leads to now, nobody is moved there unasked.</summary>
    private IEnumerator AutoLoad(int turn)
    {
        var shown = _linkedUser?.PublicId;
        yield return GetAccountTask(turn);
        if (turn == _turn && State == LinkState.Linked && _linkedAccountId != UniqueId.Empty
            && (shown == null || _linkedUser?.PublicId == shown))
            yield return Play(_linkedAccountId);
    }

    /// <summary>What was asked in the name of the one before is answered first. What the device has counted was his.</summary>
    private IEnumerator Play(UniqueId id)
    {
        _isLeaving = true;
        var end = Clock.UnscaledTime + LongestFarewell;
        yield return Wait.While(() => (App.GetMetagameHandlerClient().IsWaiting || !App.IsMetagameConnected) && Clock.UnscaledTime < end);
        _isLeaving = false;
        LocalProfile.ClearDeviceCounters();
        App.Mailbox.Forget();
        App.ChangeCurrentPlayer(id);
    }

    /// <summary>The proof is asked for anew each time: it is good for minutes. Who has none any more, or doesn't want to be known, has to
    /// sign in again.</summary>
    private IEnumerator RequestToken(int turn, Action<string> found)
    {
        string? answer = null;
        var end = Clock.UnscaledTime + LongestSilence;
        SocialExtension.RequestToken(Platform, token => answer = token);
        yield return Wait.While(() => answer == null && Clock.UnscaledTime < end);
        if (turn != _turn)
            yield break;
        if (answer is { Length: > 0 } and not SocialPlatform.Canceled && Platform is { Authenticated: true })
        {
            found(answer);
            yield break;
        }
        if (answer == SocialPlatform.Canceled)
            KeepAuthResult(isIn: false);
        SetState(LinkState.LoginNeeded);
    }

    private void ShowOwn()
    {
        var player = App.UserProfile!;
        (_linkedAccountId, _linkedUser) = (player.Id, player);
        SetState(LinkState.Linked);
    }

    private void KeepAuthResult(bool isIn)
    {
        Kept.Set(LastAuthResultSaveKey, isIn ? 1 : 0);
        Kept.Save();
    }

    private void KeepFound(UniqueId publicId)
    {
        Kept.Set(ValidUserSaveKey, Json.Text(new ValidSocialUser { publicId = publicId, socialId = Platform!.UserId }));
        Kept.Save();
    }

    private void ForgetFound()
    {
        (_linkedAccountId, _linkedUser) = (default, null);
        Kept.Delete(ValidUserSaveKey);
        Kept.Save();
    }

    private void SetState(LinkState state)
    {
        if (State == state)
            return;
        State = state;
        OnStateChangeEvent?.Invoke(state);
    }
}
