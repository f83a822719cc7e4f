using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players.Records;
using Duskroll.Server.Configuration;

namespace Duskroll.LocalServer.Accounts.Parts;

/// <summary>Something that a player takes part in, with rules and a place in his account of its own. What he gains and pays there goes
/// through him.</summary>
public abstract class PlayerPart(Player player)
{
    protected Player Player { get; } = player;

    protected AccountServer Server => Player.Server;

    protected Account Account => Player.Account;

    protected UserProfile User => Player.User;

    protected GameData Data => Player.Data;

    protected DateTime Now => Player.Now;

    protected Activity Activities => Player.Activities;

    /// <summary>As the configuration tells it.</summary>
    protected Metagame Told => Server.Configuration.Values;
}
