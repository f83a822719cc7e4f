/*
 * Decides who may found, join, run and leave legions, and carries it out. The public methods that
 * change something pass a callback to Change; it fetches the legion from the draft, checks the
 * player's rights and the legion's state, and only then alters members or wishes. Refusals are
 * thrown as exceptions with a reason code. Joining ends in Join, which also clears the player's
 * open wishes, while leaving, removal and rejection go through Deny, whose entries FindCooldownEnd
 * reads when he applies again.
 */
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Social.Chat;
using Duskroll.Social.Legions;

namespace Duskroll.LocalServer.Accounts.Legions;

// Membership: joining, leaving, and who may decide about it.
public sealed partial class LegionBook
{
    private const int MaxInvitations = 50;

    /// <summary>Creates a legion with the player as its owner. His open applications and invitations are removed.</summary>
    public Legion Found(Player player, string name, int type, Metadata about)
    {
        var id = player.User.publicId;
        // The name as PlayerName.Read returns it, not the raw input, is stored and compared below.
        // Null means that it can't be used.
        name = PlayerName.Read(name) ?? throw Refuse(HandlerErrorCode.ClanNameNotAllowed, "This is no name");
        if (player.Level.Level < Rules.MinLevelToCreateClan)
            throw Refuse(HandlerErrorCode.ClanLevelTooLow, "His level is too low to found a legion");
        var legion = new Legion
        {
            Id = UniqueId.Generate(), Name = name, Medals = FirstMedals, NextVisitor = Now + _firstVisit,
            Members = { new() { PublicId = id, Level = ClanData.OwnerLevel, Since = Now } },
        };
        // Refuses an unknown type, badge or rank before Change is called at all.
        Describe(legion, type, about);
        Change(player, draft =>
        {
            RequireFree(draft, id);
            // Upper and lower case count as equal: with a legion "Wolves", nobody can found
            // "WOLVES".
            if (draft.All.Exists(other => other.Name.Equals(name, StringComparison.OrdinalIgnoreCase)))
                throw Refuse(HandlerErrorCode.ClanNameTaken, "There is a legion of this name");
            ForgetWishes(draft, id);
            draft.Add(legion);
            draft.AddNews(legion, LegionNews.Kind.Joined, id);
        });
        return legion;
    }

    /// <summary>Lets the owner change everything but the name. When the legion becomes open to all, its applicants are admitted.</summary>
    public void Edit(Player player, UniqueId clanId, int type, Metadata about) => Change(player, draft =>
    {
        var legion = RequireRight(draft, clanId, player, ClanData.OwnerLevel);
        // An unchanged description comes back in the player's language.
        if (about.description == DescribeTo(player, legion))
            about.description = legion.Description;
        // Has to come before the admission below, which compares the applicants' ranks with the
        // minimum rank set here. It also refuses unknown types, so GetType is only asked for a
        // known one.
        Describe(legion, type, about);
        if (Rules.GetType(type).autoJoin)
            AdmitApplicants(draft, legion, player.User.publicId);
        // Collected after the admission, so that members who have just been admitted are included.
        draft.Concerned.UnionWith(legion.Members.Select(static member => member.PublicId));
    });

    /// <summary>Open legions admit the player at once, others have to answer.</summary>
    public void Apply(Player player, UniqueId clanId) => Change(player, draft =>
    {
        var (id, legion) = (player.User.publicId, draft.Edit(clanId));
        RequireFree(draft, id);
        if (player.Level.Level < Rules.MinLevelToJoinClan)
            throw Refuse(HandlerErrorCode.ClanLevelTooLow, "His level is too low for legions");
        if (!Rules.GetType(legion.Type).allowApplication)
            throw Refuse(HandlerErrorCode.ClanClosed, "Nobody can apply there");
        // When no rank is found for the legion's minimum, the check is skipped, and players of any
        // rank may apply.
        if (player.Data.Ranks.Get(legion.MinimumRank) is { } rank && player.Rank < rank)
            throw Refuse(HandlerErrorCode.ClanRankTooLow, "His rank is too low for this legion");
        RequireRoom(legion);
        // The end of the waiting time goes along with the refusal.
        if (FindCooldownEnd(legion, id) is { } end)
            throw Refuse(HandlerErrorCode.ClanCooldown, "He has to wait before he asks again", end);
        if (Rules.GetType(legion.Type).autoJoin)
        {
            // No application is stored on this path; Join adds him as a member at once.
            Join(draft, legion, id);
        }
        else if (!legion.Applications.Exists(wish => wish.PublicId == id))
        {
            // Only reached without an open application. Asking twice changes nothing, so the first
            // application keeps its time and its place in the order of admission.
            legion.Applications.Add(new(id, Now));
            draft.AddNews(legion, LegionNews.Kind.Applied, id);
        }
    });

    /// <summary>
    /// Invites a player who exists and has no legion; a second invitation while the first is open
    /// changes nothing. Room is only checked when he accepts. His level, rank and cooldown aren't
    /// checked here or in AnswerInvitation, so an invitation can bring back somebody who may not
    /// apply yet.
    /// </summary>
    public void Invite(Player player, UniqueId clanId, UniqueId inviteeId) => Change(player, draft =>
    {
        var legion = RequireRight(draft, clanId, player, Rules.MinLevelToCreateInvitation);
        if (_server.FindUser(inviteeId) == null)
            throw new Refusal("Nobody has this id");
        if (draft.Of(inviteeId) != null)
            throw Refuse(HandlerErrorCode.InOtherClan, "He is in a legion already");
        if (legion.Invitations.Exists(wish => wish.PublicId == inviteeId))
            return;
        // Replaces the oldest unanswered invitation.
        if (legion.Invitations.Count == MaxInvitations)
            legion.Invitations.RemoveAt(0);
        // New invitations go to the end, which is why the one at index 0 is the oldest.
        legion.Invitations.Add(new(inviteeId, Now));
        draft.Concerned.Add(inviteeId);
        draft.Concerned.UnionWith(legion.Members.Select(static member => member.PublicId));
    });

    /// <summary>A member accepts or rejects an applicant.</summary>
    public void AnswerApplication(Player player, UniqueId clanId, UniqueId applicantId, bool isWelcome) => Change(player, draft =>
    {
        var legion = RequireRight(draft, clanId, player, Rules.MinLevelToAcceptApplication);
        Answer(draft, legion, applicantId, isWelcome, player.User.publicId);
    });

    /// <summary>The player accepts or declines an invitation.</summary>
    public void AnswerInvitation(Player player, UniqueId clanId, bool isComing) => Change(player, draft =>
    {
        var (id, legion) = (player.User.publicId, draft.Edit(clanId));
        if (!legion.Invitations.Exists(wish => wish.PublicId == id))
            throw Refuse(HandlerErrorCode.ClanGone, "This legion doesn't wait for him any more");
        if (isComing)
        {
            RequireFree(draft, id);
            // Members may have joined since he was invited. When the legion is full, he is refused
            // before anything changes, and his invitation stays open.
            RequireRoom(legion);
            Join(draft, legion, id);
            return;
        }
        // Declining costs him nothing: there is no entry in Denied, so he may still apply here.
        legion.Invitations.RemoveAll(wish => wish.PublicId == id);
        draft.Concerned.UnionWith(legion.Members.Select(static member => member.PublicId).Append(id));
    });

    /// <summary>
    /// Moves a member up or down by one level. RequireMember has already ruled out the owner and
    /// the player himself, so ownership never changes hands here.
    /// </summary>
    public void Promote(Player player, UniqueId clanId, UniqueId memberId, bool isUp) => Change(player, draft =>
    {
        var (legion, own, member) = RequireMember(draft, clanId, player, memberId);
        var level = member.Level + (isUp ? 1 : -1);
        if (level is < ClanData.LowestLevel or > ClanData.HighestMemberLevel)
            throw Refuse(HandlerErrorCode.ClanRights, "He is as high or as low as it goes");
        // The distance is taken from the member's level before the change. If an offset of 2 were
        // required, a player of level 3 could promote somebody of level 1, but not of level 2. The
        // owner is exempt from this check, though not from the limits above.
        if (own.Level < ClanData.OwnerLevel
            && own.Level - member.Level < (isUp ? Rules.MinLevelOffsetToPromoteMember : Rules.MinLevelOffsetToDemoteMember))
            throw Refuse(HandlerErrorCode.ClanRights, "He doesn't stand high enough above him");
        member.Level = level;
        draft.AddNews(legion, isUp ? LegionNews.Kind.Promoted : LegionNews.Kind.Demoted, memberId, player.User.publicId);
    });

    /// <summary>Removes a member, who can't apply again for some time.</summary>
    public void RemoveMember(Player player, UniqueId clanId, UniqueId memberId) => Change(player, draft =>
    {
        var (legion, own, member) = RequireMember(draft, clanId, player, memberId);
        // The first condition holds for the owner, too: members below that level can't be removed
        // by anybody. He is only exempt from the required distance.
        if (member.Level < Rules.MinLevelToRemoveMember
            || (own.Level < ClanData.OwnerLevel && own.Level - member.Level < Rules.MinLevelOffsetToRemoveMember))
            throw Refuse(HandlerErrorCode.ClanRights, "He can't send this one away");
        legion.Members.Remove(member);
        // Kept apart from those who left or were rejected, but FindCooldownEnd treats both lists
        // alike.
        Deny(legion.Banned, memberId, Rules.CooldownAfterDelete);
        draft.AddNews(legion, LegionNews.Kind.Removed, memberId, player.User.publicId);
    });

    /// <summary>The player leaves, and can't apply again for some time. An owner is replaced; without members the legion ends.</summary>
    public void Leave(Player player, UniqueId clanId) => Change(player, draft =>
    {
        var (id, legion) = (player.User.publicId, draft.Edit(clanId));
        var member = legion.Find(id) ?? throw Refuse(HandlerErrorCode.NotInClan, "He isn't in this legion");
        legion.Members.Remove(member);
        Deny(legion.Denied, id, Rules.CooldownAfterDelete);
        // HeirOf returns null when the owner was the last member; then nobody is promoted, and the
        // member list stays empty.
        if (member.Level == ClanData.OwnerLevel && HeirOf(legion) is { } heir)
        {
            heir.Level = ClanData.OwnerLevel;
            draft.AddNews(legion, LegionNews.Kind.HandedOver, heir.PublicId, id);
        }
        draft.AddNews(legion, LegionNews.Kind.Left, id);
    });

    /// <summary>Sets whether the legion takes part in the next war. Only possible on the day before.</summary>
    public bool TakePart(Player player, UniqueId clanId, bool isIn)
    {
        Change(player, draft =>
        {
            var legion = RequireRight(draft, clanId, player, ClanData.LevelToDecideOnWar);
            if (!IsDefinitionDay)
                throw Refuse(HandlerErrorCode.WarNotNow, "This is chosen on the day before a war");
            // Choosing the same again is no error, but the others aren't notified a second time.
            if (legion.TakesPart == isIn)
                return;
            legion.TakesPart = isIn;
            var id = player.User.publicId;
            // The player who decided is left out, as he gets the result from the return value.
            draft.Pushes.Add(
                ([.. legion.Members.Select(static member => member.PublicId).Where(other => other != id)], "clanwar.setParticipation", new()
                {
                    ["participating"] = isIn,
                }));
        });
        // Only reached when nothing was refused, so what was asked for is also what is set now.
        return isIn;
    }

    /// <summary>The next owner: players come before simulated ones, then the highest level, then the longest membership.</summary>
    public Legion.Member? HeirOf(Legion legion) => legion.Members.Where(static member => member.Level < ClanData.OwnerLevel)
        .OrderBy(member => IsPerson(member.PublicId)).ThenByDescending(static member => member.Level)
        .ThenBy(static member => member.Since).FirstOrDefault();

    /// <summary>Until when a player may not ask to join again, after he left, was refused or was sent away. Null when he may.</summary>
    public DateTime? FindCooldownEnd(Legion legion, UniqueId publicId) =>
        legion.Denied.Concat(legion.Banned).Where(wish => wish.PublicId == publicId && wish.Time > Now)
            .Max(static wish => (DateTime?)wish.Time);

    /// <summary>
    /// Builds the exception without throwing it, so that callers can use it after "throw" in an
    /// expression. The reason travels as a number in the payload.
    /// </summary>
    internal static Refusal Refuse(HandlerErrorCode reason, string text, DateTime? until = null) =>
        new(text, payload: (int)reason, until: until);

    /// <summary>
    /// Removes a player's applications and invitations in all legions, since he can have open ones
    /// in several at a time. Only legions that hold one are passed to Edit.
    /// </summary>
    private static void ForgetWishes(Draft draft, UniqueId id)
    {
        foreach (var legion in draft.All.Where(legion => legion.Applications.Concat(legion.Invitations).Any(wish => wish.PublicId == id)))
        {
            var other = draft.Edit(legion);
            other.Applications.RemoveAll(wish => wish.PublicId == id);
            other.Invitations.RemoveAll(wish => wish.PublicId == id);
        }
    }

    /// <summary>
    /// The last step of applying, of accepting an invitation and of being admitted. It doesn't
    /// check for room or another legion, so callers have to do that first. The new member starts at
    /// the lowest level, by default of Member, and is added at the end, which keeps the list in the
    /// order of joining. Without a value for "by", he came by himself.
    /// </summary>
    private void Join(Draft draft, Legion legion, UniqueId id, UniqueId by = default)
    {
        ForgetWishes(draft, id);
        legion.Members.Add(new() { PublicId = id, Since = Now });
        draft.AddNews(legion, LegionNews.Kind.Joined, id, by);
    }

    /// <summary>Admits applicants in the order in which they applied, as far as there is room. The others can join by themselves
    /// later.</summary>
    private void AdmitApplicants(Draft draft, Legion legion, UniqueId by)
    {
        var ranks = _server.Data.Ranks;
        // Loops over a copy, because Join removes applications while this is running.
        foreach (var wish in legion.Applications.ToList())
        {
            // Room is counted anew for each applicant: with two places left, the first two of
            // sufficient rank get in. One whose rank is too low is passed over without ending the
            // loop.
            if (legion.Members.Count < Rules.MaxMembers
                && ranks.IndexOf(_server.FindUser(wish.PublicId)?.rankId ?? default) >= ranks.IndexOf(legion.MinimumRank))
                Join(draft, legion, wish.PublicId, by);
        }
        // Those left over get no entry in Denied, so no new cooldown keeps them from joining
        // later.
        legion.Applications.Clear();
    }

    /// <summary>
    /// Settles one application. The caller has to have checked the right to do so; "by" is only
    /// used for the news.
    /// </summary>
    private void Answer(Draft draft, Legion legion, UniqueId applicantId, bool isWelcome, UniqueId by)
    {
        if (!legion.Applications.Exists(wish => wish.PublicId == applicantId))
            throw Refuse(HandlerErrorCode.ClanGone, "He doesn't ask for it any more");
        if (isWelcome)
        {
            // Checked before anything changes, so the application stays open when the legion is
            // full.
            RequireRoom(legion);
            Join(draft, legion, applicantId, by);
            return;
        }
        legion.Applications.RemoveAll(wish => wish.PublicId == applicantId);
        Deny(legion.Denied, applicantId, Rules.CooldownAfterDeny);
        draft.AddNews(legion, LegionNews.Kind.Denied, applicantId, by);
    }

    /// <summary>Blocks a player's applications for some hours.</summary>
    private void Deny(List<Legion.Wish> list, UniqueId id, int hours)
    {
        // Replaces the player's earlier entry, and drops expired ones of others, so the list
        // doesn't grow forever. An entry made at noon for 24 hours ends at noon the next day, and
        // from that moment on he may apply again.
        list.RemoveAll(wish => wish.PublicId == id || wish.Time <= Now);
        list.Add(new(id, Now.AddHours(hours)));
    }

    /// <summary>
    /// Checks everything before the first assignment, so a refusal leaves the legion as it was.
    /// Without an icon, colours and sign get default ids, which have to be known like any others.
    /// </summary>
    private void Describe(Legion legion, int type, Metadata about)
    {
        var data = _server.Data;
        var (colours, sign) = (about.icon?.background ?? default, about.icon?.pattern ?? default);
        if (!Rules.Types.Exists(known => known.key == type) || !data.ClanBadgeBackgrounds.Contains(colours)
            || !data.ClanBadgePatterns.Contains(sign) || !data.Ranks.Contains(about.minimumRank))
            throw new Refusal("There is no such badge, type or rank");
        // Removes invisible characters, because others read it, too.
        var description = ChatText.Clean(about.description ?? "", int.MaxValue).Trim();
        // Measured after cleaning and trimming, so spaces at either end don't count.
        if (description.Length > ClanData.MaxDescriptionLength)
            throw new Refusal("The description is too long");
        (legion.Type, legion.Colours, legion.Sign, legion.MinimumRank, legion.Description) =
            (type, colours, sign, about.minimumRank, description);
    }

    private static void RequireFree(Draft draft, UniqueId id)
    {
        if (draft.Of(id) != null)
            throw Refuse(HandlerErrorCode.InOtherClan, "He is in a legion already");
    }

    /// <summary>
    /// Makes sure of one free place, which is enough because callers add one member after it.
    /// </summary>
    private void RequireRoom(Legion legion)
    {
        if (legion.Members.Count >= Rules.MaxMembers)
            throw Refuse(HandlerErrorCode.ClanFull, "This legion is full");
    }

    /// <summary>
    /// Returns the draft's legion, ready to be changed, if the player is a member of at least the
    /// given level. Somebody from outside is refused for another reason than a member whose level
    /// is too low.
    /// </summary>
    private static Legion RequireRight(Draft draft, UniqueId clanId, Player player, int level)
    {
        var legion = draft.Edit(clanId);
        var own = legion.Find(player.User.publicId) ?? throw Refuse(HandlerErrorCode.NotInClan, "He isn't in this legion");
        return own.Level >= level ? legion : throw Refuse(HandlerErrorCode.ClanRights, "His level in the legion is too low for that");
    }

    private static (Legion Legion, Legion.Member Own, Legion.Member Other) RequireMember(
        Draft draft, UniqueId clanId, Player player, UniqueId memberId)
    {
        // Any member passes this check; how far he has to stand above the other one is left to the
        // callers, because it differs between promoting, demoting and removing.
        var legion = RequireRight(draft, clanId, player, ClanData.LowestLevel);
        var member = legion.Find(memberId) ?? throw Refuse(HandlerErrorCode.NotInClan, "He has left this legion");
        return member.Level < ClanData.OwnerLevel && memberId != player.User.publicId
            ? (legion, legion.Find(player.User.publicId)!, member)
            : throw Refuse(HandlerErrorCode.ClanRights, "Nobody can do that to the owner, or to himself");
    }
}
