using System.Collections;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using static Duskroll.Social.Linking.LinkAccountBase;

namespace Duskroll.Social.Linking;

/// <summary>Links the player's account to a sign-in service: finds the linked account, creates or removes the link, and switches this
/// device to the account found. One operation at a time.</summary>
public abstract class LinkAccountBase<T> : AccountManager<T>, ILinkAccount where T : Component, new()
{
    private const float SilentDelay = 2;

    /// <summary>Timeout of a request to the service, in seconds.</summary>
    private const float RequestTimeout = 20;

    /// <summary>Timeout of an interactive sign-in, in seconds.</summary>
    private const float LoginTimeout = 180;

    private const float SwitchTimeout = 5;

    private UniqueId _linkedAccountId;
    private Profile? _linkedUser;
    private DelayedCall? _scheduled;
    private bool _isLeaving;

    /// <summary>Identifies the current operation: answers to earlier ones are ignored.</summary>
    private int _operation;

    public event Action<LinkState>? OnStateChangeEvent;

    public event Action<LinkFail>? OnLinkFailEvent;

    /// <summary>Null when the service isn't available.</summary>
    public abstract SocialPlatform? Platform { get; }

    public LinkState State { get; private set; }

    /// <summary>Returns the current profile when it is the linked account.</summary>
    public Profile? LinkedUser => _linkedUser is { } user && user.PublicId == App.UserProfile?.PublicId ? App.UserProfile : _linkedUser;

    /// <summary>True when the service has a sign-in window of its own.</summary>
    protected abstract bool HasNativeLogin { get; }

    /// <summary>True to link a sign-in without an account automatically.</summary>
    protected virtual bool AutoLink => false;

    private static Preferences Kept => Host.Current.Get<Preferences>();

    private string LastAuthResultSaveKey => $"LastSocialAuthResult{Platform!.GetType().Name}";

    private string ValidUserSaveKey => $"ValidUser{Platform!.GetType().Name}";

    private bool IsBusy => State is LinkState.Authenticating or LinkState.Linking || _isLeaving;

    /// <summary>Starts an interactive sign-in, regardless of earlier failures.</summary>
    public void ShowNativeLogin()
    {
        if (!HasNativeLogin || IsBusy)
            return;
        SocialExtension.ShowNativeLogin(Platform, BeginAuthentication(LoginTimeout));
    }

    public void LinkUser()
    {
        if (State == LinkState.Empty)
            StartRoutine(LinkAccountTask(Begin(LinkState.Linking)), End);
    }

    /// <summary>Switches this device to the account found. A cached one is looked up again first.</summary>
    public void LoadLinkedUser()
    {
        if (IsBusy)
            return;
        if (_linkedAccountId != UniqueId.Empty)
            StartRoutine(SwitchAccount(_linkedAccountId));
        else
            StartRoutine(AutoLoad(Begin(LinkState.Authenticating)), End);
    }

    public void Logout()
    {
        if (Platform is not { Authenticated: true })
            return;
        Begin(LinkState.LoginNeeded);
        SocialExtension.Deauthenticate(Platform);
        SaveAuthResult(isIn: false);
    }

    public Task? Remove() => IsBusy ? null : this.StartTask(RemoveAccountTask());

    protected abstract Task<AccountLinkData?> GetAccount(string socialId, string acessToken);

    protected abstract Task<UrResponseCode> LinkAccount(string socialId, string acessToken);

    protected abstract Task<UrResponseCode> RemoveAccount(string socialId, string acessToken);

    /// <summary>The account cached for the same sign-in, or null.</summary>
    protected virtual ValidSocialUser? GetCachedValidatedAccount(string socialId) =>
        Kept.GetRecord<ValidSocialUser>(ValidUserSaveKey) is { } known && known.socialId == socialId ? known : null;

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

    /// <summary>Signs in silently. Skipped after a failure, a cancellation or a sign-out, until the player signs in himself.</summary>
    protected void Authenticate()
    {
        if (Platform is not { IsSupported: true } || IsBusy || App.UserProfile is not { } player || player.Id == UniqueId.Empty
            || (HasNativeLogin && Kept.GetInt(LastAuthResultSaveKey, 1) != 1))
            return;
        SocialExtension.Authenticate(Platform, BeginAuthentication(RequestTimeout));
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
        _operation++;
        SetState(state);
        return _operation;
    }

    /// <summary>Returns the callback for the service's answer. A timeout counts as a failure.</summary>
    private Action<bool> BeginAuthentication(float seconds)
    {
        var operation = Begin(LinkState.Authenticating);
        After(seconds, () => CompleteAuthentication(operation, isIn: false));
        return isIn => CompleteAuthentication(operation, isIn);
    }

    private void CompleteAuthentication(int operation, bool isIn)
    {
        if (operation != _operation || State != LinkState.Authenticating)
            return;
        // The following steps have timeouts of their own.
        _operation++;
        AutenticationResponse(isIn);
    }

    private void AutenticationResponse(bool success)
    {
        SaveAuthResult(success);
        if (!success)
            SetState(LinkState.LoginNeeded);
        else if (GetCachedValidatedAccount(Platform!.UserId) is { } known && known.publicId != UniqueId.Empty
            && !IsUnlinked(known.publicId))
            StartRoutine(LoadProfile(_operation, UniqueId.Empty, known.publicId), End);
        else
            StartRoutine(GetAccountTask(_operation), End);
    }

    /// <summary>True when the server no longer lists this service for the account: the link may have been removed on another
    /// device.</summary>
    private bool IsUnlinked(UniqueId publicId) =>
        App.UserProfile is { } player && player.PublicId == publicId && !player.LinkedServices.Contains(Platform!.Provider);

    /// <summary>Resets the state after an error, so that the player can try again.</summary>
    private void End(Routine routine)
    {
        if (routine.Error != null && State is LinkState.Authenticating or LinkState.Linking)
            Begin(LinkState.LoginNeeded);
    }

    /// <summary>Looks up the account that belongs to the sign-in.</summary>
    private IEnumerator GetAccountTask(int operation)
    {
        var proof = "";
        yield return RequestToken(operation, token => proof = token);
        if (proof == "")
            yield break;
        var found = GetAccount(Platform!.UserId, proof);
        yield return found;
        if (operation != _operation)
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
            SaveFoundAccount(account.publicId);
            yield return LoadProfile(operation, account.userId, account.publicId);
        }
    }

    private IEnumerator LoadProfile(int operation, UniqueId id, UniqueId publicId)
    {
        if (publicId == App.UserProfile!.PublicId)
        {
            ShowOwn();
            yield break;
        }
        var fetched = App.GetPublicUserProfile(publicId);
        yield return fetched;
        if (operation != _operation)
            yield break;
        if (fetched.Outcome is { } record)
        {
            (_linkedAccountId, _linkedUser) = (id, record.Create(App.UserProfileData));
            SetState(LinkState.Linked);
            yield break;
        }
        ClearFoundAccount();
        SetState(LinkState.LoginNeeded);
    }

    private IEnumerator LinkAccountTask(int operation)
    {
        var proof = "";
        yield return RequestToken(operation, token => proof = token);
        if (proof == "")
            yield break;
        var linked = LinkAccount(Platform!.UserId, proof);
        yield return linked;
        if (operation != _operation)
            yield break;
        if (linked.IsFaulted)
        {
            SetState(LinkState.LoginNeeded);
            yield break;
        }
        if (linked.Result == UrResponseCode.SUCCESS)
        {
            var player = App.UserProfile!;
            SaveFoundAccount(player.PublicId);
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

    /// <summary>Removes the link to the sign-in. The player keeps his account, but can then use it only on this device.</summary>
    private IEnumerator RemoveAccountTask()
    {
        _isLeaving = true;
        try
        {
            var proof = "";
            yield return RequestToken(_operation, token => proof = token);
            if (proof == "")
                yield break;
            var removed = RemoveAccount(Platform!.UserId, proof);
            yield return removed;
            // The link may have been removed on another device.
            if (removed.IsFaulted || removed.Result is not (UrResponseCode.SUCCESS or UrResponseCode.UR_NO_ACCOUNT_ASSOCIATED))
                throw removed.Exception ?? new RefusedException();
            Begin(LinkState.LoginNeeded);
            ClearFoundAccount();
            SocialExtension.Deauthenticate(Platform);
            SaveAuthResult(isIn: false);
        }
        finally
        {
            _isLeaving = false;
        }
        App.ResyncServer();
    }

    /// <summary>Switches accounts only if the sign-in still leads to the one that was shown.</summary>
    private IEnumerator AutoLoad(int operation)
    {
        var shown = _linkedUser?.PublicId;
        yield return GetAccountTask(operation);
        if (operation == _operation && State == LinkState.Linked && _linkedAccountId != UniqueId.Empty
            && (shown == null || _linkedUser?.PublicId == shown))
            yield return SwitchAccount(_linkedAccountId);
    }

    /// <summary>Waits for pending requests of the former account before switching, and deletes its local counters.</summary>
    private IEnumerator SwitchAccount(UniqueId id)
    {
        _isLeaving = true;
        var end = Clock.UnscaledTime + SwitchTimeout;
        yield return Wait.While(() => (App.GetMetagameHandlerClient().IsWaiting || !App.IsMetagameConnected) && Clock.UnscaledTime < end);
        _isLeaving = false;
        LocalProfile.ClearDeviceCounters();
        App.ChangeCurrentPlayer(id);
    }

    /// <summary>Requests a new token, since tokens expire within minutes. Without one the player must sign in again.</summary>
    private IEnumerator RequestToken(int operation, Action<string> found)
    {
        string? answer = null;
        var end = Clock.UnscaledTime + RequestTimeout;
        SocialExtension.RequestToken(Platform, token => answer = token);
        yield return Wait.While(() => answer == null && Clock.UnscaledTime < end);
        if (operation != _operation)
            yield break;
        if (answer is { Length: > 0 } and not SocialPlatform.Canceled && Platform is { Authenticated: true })
        {
            found(answer);
            yield break;
        }
        if (answer == SocialPlatform.Canceled)
            SaveAuthResult(isIn: false);
        SetState(LinkState.LoginNeeded);
    }

    private void ShowOwn()
    {
        var player = App.UserProfile!;
        (_linkedAccountId, _linkedUser) = (player.Id, player);
        SetState(LinkState.Linked);
    }

    private void SaveAuthResult(bool isIn) => Kept.Set(LastAuthResultSaveKey, isIn ? 1 : 0);

    private void SaveFoundAccount(UniqueId publicId) =>
        Kept.SetRecord(ValidUserSaveKey, new ValidSocialUser { publicId = publicId, socialId = Platform!.UserId });

    private void ClearFoundAccount()
    {
        (_linkedAccountId, _linkedUser) = (default, null);
        Kept.Delete(ValidUserSaveKey);
    }

    private void SetState(LinkState state)
    {
        if (State == state)
            return;
        State = state;
        OnStateChangeEvent?.Invoke(state);
    }
}
