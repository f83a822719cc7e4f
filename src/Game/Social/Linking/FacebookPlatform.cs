/*
 * Signs the player in with Facebook and reads lists of users and their pictures. Load sends a
 * question through Service, Read turns the answer into an array or null, and Describe makes a user
 * of an entry. LoadUsers then requests one picture per user and calls back after the last answer.
 * A null list means failure; an empty one means that nobody was found.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Duskroll.Server;
using Duskroll.Social.Unused;

namespace Duskroll.Social.Linking;

/// <summary>Sign-in with Facebook, and the player's friends there.</summary>
public sealed class FacebookPlatform() : SocialPlatform(SignInServices.Facebook)
{
    /// <summary>HTTPS only.</summary>
    public const string GraphHost = "https://graph.facebook.com";

    private static readonly Picture _blank = Picture.FromSvg(
        """<svg xmlns="http://www.w3.org/2000/svg" width="32" height="32"/>""", "blank");

    public override string Title => "Facebook";

    /// <summary>Friends from the last request.</summary>
    [Unused]
    public IReadOnlyList<FBUserProfile> Friends { get; private set; } = [];

    public override void Authenticate(Action<bool, string> callback) =>
        SignIn(isSilent: true, answer => callback(answer.Account != null, answer.Account != null ? "" : "Failed to authenticate"));

    public override void LogIn(Action<bool, string> callback) => SignIn(isSilent: false, answer =>
        callback(answer.Account != null, answer.Account != null ? "" : answer.Fault == "" ? "OnLogin Cancelled" : "OnLogin error"));

    /// <summary>Loads the friends; the callback is called once.</summary>
    [Unused]
    public void LoadFriends(Action<bool> callback) => Load("me/friends", "id", friends =>
    {
        // A failed request keeps the former list.
        Friends = friends ?? Friends;
        callback(friends != null);
    });

    /// <summary>Loads users by id. Ids that aren't numeric are skipped, so that they can't alter the query.</summary>
    [Unused]
    public void LoadUsers(IReadOnlyList<string> ids, Action<IReadOnlyList<FBUserProfile>?> callback)
    {
        // All is true for an empty string, hence the length check: of "12", "" and "4x", "12"
        // alone remains.
        var asked = ids.Where(static id => id.Length > 0 && id.All(char.IsAsciiDigit)).ToList();
        if (asked.Count == 0)
        {
            callback([]);
            return;
        }
        Load($"method/fql?q=SELECT+uid,+name+FROM+user+WHERE+uid+IN+({string.Join(',', asked)})", "uid", users =>
        {
            // Counts the pictures still missing. It is set to the full number before the first
            // download, so the callback runs once, after the last: with three users it goes 2, 1,
            // 0. Null and empty lists have no downloads to wait for and are answered at once.
            var left = users?.Count ?? 0;
            if (left == 0)
                callback(users);
            foreach (var user in users ?? [])
            {
                // A failed download counts too, as it also calls back; otherwise one missing
                // picture would hold up the answer for good.
                DownloadProfilePicture(user, _ =>
                {
                    if (--left == 0)
                        callback(users);
                });
            }
        });
    }

    /// <summary>Users without a picture get an empty one.</summary>
    [Unused]
    public static void DownloadProfilePicture(FBUserProfile profile, Action<bool> callback) =>
        FacebookBehaviourHelper.Download($"{GraphHost}/{Uri.EscapeDataString(profile.Id)}/picture?type=square", request =>
        {
            var isThere = request.IsSuccess && request.Data.Length > 0;
            profile.Image = isThere ? Picture.Load(request.Data, "friend") : _blank;
            callback(isThere);
        });

    private void Load(string question, string idKey, Action<List<FBUserProfile>?> callback) =>
        Service.Ask(
            Provider, question, answer => callback(Read(answer) is { } list ? [.. list.Select(user => Describe(user, idKey))] : null));

    private FBUserProfile Describe(JsonNode? user, string idKey)
    {
        // The key differs by question: "id" for friends, "uid" for the query in LoadUsers.
        var id = user?[idKey]?.ToString() ?? "";
        return new() { Id = id, UserName = user?["name"]?.ToString() ?? "", IsFriend = id != UserId };
    }

    private static JsonArray? Read(string? answer)
    {
        try
        {
            // An object without a data array gives an empty list, but an "error" key, another kind
            // of JSON or no answer gives null.
            return answer != null && Json.Parse(answer) is JsonObject told && !told.ContainsKey("error")
                ? told["data"] as JsonArray ?? []
                : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public sealed class FBUserProfile
    {
        [Unused]
        public required string Id { get; init; }

        [Unused]
        public required string UserName { get; init; }

        [Unused]
        public bool IsFriend { get; init; }

        [Unused]
        public Picture? Image { get; set; }
    }
}
