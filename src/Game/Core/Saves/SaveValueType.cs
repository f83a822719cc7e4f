/*
 * Names the kinds of save value; Invalid is zero and so the default.
 */
namespace Duskroll.Core.Saves;

public enum SaveValueType : byte { Invalid, Object, Array, String, Number, Bool }
