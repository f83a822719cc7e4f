/*
 * Defines the type byte stored before values; the members' order is part of the format.
 */
namespace Duskroll.Core.Unused.Saves;

public enum SaveValueType : byte { Invalid, Object, Array, String, Number, Bool }
