/*
 * Gives the battle HUD one named key per text, so that a mistyped name fails to compile where a
 * mistyped string would go unnoticed until the text is shown. Each field holds the prefix
 * "battle." and then its own name in lower case with hyphens, as StartsIn holds
 * "battle.starts-in". The class holds no wording and looks nothing up. The keys are made once,
 * when the class is initialized, and the fields can't be assigned again after that.
 */
namespace Duskroll.Battle.View.Hud;

/// The texts of content/texts/*/battle.json.
internal static class Texts
{
    /// <summary>
    /// The string is what the key carries, not the field's name: renaming a field changes no text,
    /// but a changed string has to be changed in each battle.json too.
    /// </summary>
    public static readonly LocalizationKey StartsIn = new("battle.starts-in");
    public static readonly LocalizationKey Waiting = new("battle.waiting");
    public static readonly LocalizationKey LastSeconds = new("battle.last-seconds");
    public static readonly LocalizationKey NoSignal = new("battle.no-signal");
    public static readonly LocalizationKey Alive = new("battle.alive");
    public static readonly LocalizationKey Milliseconds = new("battle.milliseconds");
    public static readonly LocalizationKey Critical = new("battle.critical");

    public static readonly LocalizationKey Destroyed = new("battle.destroyed");
    public static readonly LocalizationKey Joined = new("battle.joined");
    public static readonly LocalizationKey Left = new("battle.left");

    /// <summary>
    /// Two, three and four kills have a key each, and MultiKill names no number. Nothing here ties
    /// the keys to counts, so the code that picks one has to draw the line between them.
    /// </summary>
    public static readonly LocalizationKey DoubleKill = new("battle.double-kill");
    public static readonly LocalizationKey TripleKill = new("battle.triple-kill");
    public static readonly LocalizationKey QuadKill = new("battle.quad-kill");
    public static readonly LocalizationKey MultiKill = new("battle.multi-kill");
    public static readonly LocalizationKey Revenge = new("battle.revenge");
    public static readonly LocalizationKey OneShot = new("battle.one-shot");
    public static readonly LocalizationKey FirstKill = new("battle.first-kill");
    public static readonly LocalizationKey Assist = new("battle.assist");
    /// <summary>
    /// Three keys lie close together: "battle.score" here, "battle.scores" and
    /// "battle.score-column" further down. Search for the whole string with its quotes when
    /// changing one.
    /// </summary>
    public static readonly LocalizationKey Score = new("battle.score");
    public static readonly LocalizationKey Repaired = new("battle.repaired");
    public static readonly LocalizationKey FireRate = new("battle.fire-rate");
    public static readonly LocalizationKey Damage = new("battle.damage");
    /// <summary>
    /// The four turns a flag can take share the beginning "flag-". RecoverFirst doesn't have it, so
    /// a search for "flag-" passes it by.
    /// </summary>
    public static readonly LocalizationKey FlagStolen = new("battle.flag-stolen");
    public static readonly LocalizationKey FlagDropped = new("battle.flag-dropped");
    public static readonly LocalizationKey FlagRecovered = new("battle.flag-recovered");
    public static readonly LocalizationKey FlagCaptured = new("battle.flag-captured");
    public static readonly LocalizationKey RecoverFirst = new("battle.recover-first");

    public static readonly LocalizationKey Attention = new("battle.attention");
    public static readonly LocalizationKey LoseRewards = new("battle.lose-rewards");
    public static readonly LocalizationKey RewardsAfter = new("battle.rewards-after");
    public static readonly LocalizationKey Leave = new("battle.leave");
    public static readonly LocalizationKey IdleTitle = new("battle.idle-title");
    public static readonly LocalizationKey IdleMessage = new("battle.idle-message");

    public static readonly LocalizationKey Connection = new("battle.connection");
    /// <summary>
    /// Reconnect is the beginning of the next key, "battle.reconnecting", so replacing the bare
    /// string would change both.
    /// </summary>
    public static readonly LocalizationKey Reconnect = new("battle.reconnect");
    public static readonly LocalizationKey Reconnecting = new("battle.reconnecting");
    public static readonly LocalizationKey ReconnectionTimedOut = new("battle.reconnection-timed-out");
    public static readonly LocalizationKey MatchOver = new("battle.match-over");
    public static readonly LocalizationKey Disconnected = new("battle.disconnected");

    public static readonly LocalizationKey Loading = new("battle.loading");
    public static readonly LocalizationKey HoldFire = new("battle.hold-fire");
    /// <summary>
    /// ScopeTip and ScopeOut each have a second key that ends in Mouse. A pair is two separate
    /// texts, and whoever shows one chooses between them; no key falls back to the other here.
    /// </summary>
    public static readonly LocalizationKey ScopeTip = new("battle.scope-tip");
    public static readonly LocalizationKey ScopeTipMouse = new("battle.scope-tip-mouse");
    public static readonly LocalizationKey ScopeOut = new("battle.scope-out");
    public static readonly LocalizationKey ScopeOutMouse = new("battle.scope-out-mouse");
    public static readonly LocalizationKey TanksLeft = new("battle.tanks-left");
    public static readonly LocalizationKey TournamentTip = new("battle.tournament-tip");
    public static readonly LocalizationKey ControlsTitle = new("battle.controls-title");
    /// <summary>
    /// Each of the four controls takes three keys: its plain name, one ending in Keys and one
    /// ending in Touch, as Drive goes with DriveKeys and DriveTouch. That makes 12, and a fifth
    /// control would need three more.
    /// </summary>
    public static readonly LocalizationKey Drive = new("battle.drive");
    public static readonly LocalizationKey Turn = new("battle.turn");
    public static readonly LocalizationKey Fire = new("battle.fire");
    public static readonly LocalizationKey Zoom = new("battle.zoom");
    public static readonly LocalizationKey DriveKeys = new("battle.drive-keys");
    public static readonly LocalizationKey TurnKeys = new("battle.turn-keys");
    public static readonly LocalizationKey FireKeys = new("battle.fire-keys");
    public static readonly LocalizationKey ZoomKeys = new("battle.zoom-keys");
    public static readonly LocalizationKey DriveTouch = new("battle.drive-touch");
    public static readonly LocalizationKey TurnTouch = new("battle.turn-touch");
    public static readonly LocalizationKey FireTouch = new("battle.fire-touch");
    public static readonly LocalizationKey ZoomTouch = new("battle.zoom-touch");

    public static readonly LocalizationKey Scores = new("battle.scores");
    public static readonly LocalizationKey ScoreColumn = new("battle.score-column");
    public static readonly LocalizationKey KillsColumn = new("battle.kills-column");
    public static readonly LocalizationKey DeathsColumn = new("battle.deaths-column");
    public static readonly LocalizationKey Loot = new("battle.loot");
    public static readonly LocalizationKey OwnGold = new("battle.own-gold");
    public static readonly LocalizationKey BackIn = new("battle.back-in");
    public static readonly LocalizationKey RespawnNow = new("battle.respawn-now");
    public static readonly LocalizationKey Free = new("battle.free");
    public static readonly LocalizationKey NotEnoughGold = new("battle.not-enough-gold");
    public static readonly LocalizationKey OutOfBattle = new("battle.out-of-battle");

    public static readonly LocalizationKey Continue = new("battle.continue");
    /// <summary>
    /// The doubled word is no slip: the first "battle" is the prefix all keys share and the second
    /// belongs to the name. MatchOver, "battle.match-over", is a key of its own.
    /// </summary>
    public static readonly LocalizationKey BattleOver = new("battle.battle-over");
    public static readonly LocalizationKey Victory = new("battle.victory");
    public static readonly LocalizationKey Defeat = new("battle.defeat");
    public static readonly LocalizationKey Draw = new("battle.draw");
    public static readonly LocalizationKey TeamChest = new("battle.team-chest");
    public static readonly LocalizationKey FfaChest = new("battle.ffa-chest");
}
