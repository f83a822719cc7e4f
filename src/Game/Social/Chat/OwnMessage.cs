/*
 * Turns the local profile and a text into a chat message that carries its sender's details.
 * BuildMessage reads nickname, rank, score and legion at the moment of the call, so a message
 * doesn't follow later changes of these. Describe adds the legion's part and is called only when
 * the player has one.
 */
using Duskroll.Players;
using Duskroll.Social.Legions;
using static Duskroll.Social.Chat.ChatController;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.Social.Chat;

/// <summary>Creates the local player's messages.</summary>
internal static class OwnMessage
{
    public static ChatMessageObject BuildMessage(
        LocalProfile profile, string text, List<UniqueId>? mentions = null, ChatMessageType type = ChatMessageType.Normal)
    {
        var clan = profile.PlayerClan?.Clan;
        // Here membershipCount and ownershipCount count the sender's legions, so each is 0 or 1: a
        // plain member gets 1 and 0, the owner 1 and 1, a player without a legion 0 and 0.
        return new()
        {
            type = type,
            message = text,
            mentions = mentions,
            requestor = new()
            {
                publicID = profile.PublicId,
                name = profile.Nickname,
                membershipCount = clan == null ? 0 : 1,
                ownershipCount = clan != null && clan.ownerPublicID == profile.PublicId ? 1 : 0,
                metadata = new()
                {
                    countryFlagId = profile.CountryFlag?.UniqueId ?? default, rankId = profile.Rank.UniqueId,
                    totalScore = profile.Stats.Score,
                },
            },
            clan = clan == null ? null : Describe(clan),
        };
    }

    private static ClanInfo Describe(PlayerClanData.PlayerClan clan)
    {
        // The rules for joining come from the game data of the legion's type, not from the legion
        // itself.
        var type = App.Clan.GetType(clan.clanType);
        return new()
        {
            publicID = clan.publicId,
            name = clan.name,
            membershipCount = clan.membershipCount,
            allowApplication = type.allowApplication,
            autoJoin = type.autoJoin,
            metadata = new() { icon = new() { pattern = clan.pattern, background = clan.background }, minimumRank = clan.minimumRank },
        };
    }
}
