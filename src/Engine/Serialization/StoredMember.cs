/*
 * Reads and writes one field by reflection and presents an ITunable field as the value inside it,
 * so that JsonStrategy needn't tell the two apart.
 */
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Duskroll.Engine.Serialization;

/// <summary>A stored field of a record. For a <see cref="Tunable{T}"/> it accesses the default.</summary>
public sealed class StoredMember
{
    private readonly FieldInfo _field;
    private readonly bool _isTunable;

    public StoredMember(FieldInfo field)
    {
        _field = field;
        _isTunable = field.FieldType.IsAssignableTo(typeof(ITunable));
        // An instance that no constructor has run on is enough to ask for the type.
        Type = _isTunable ? ((ITunable)RuntimeHelpers.GetUninitializedObject(field.FieldType)).Type : field.FieldType;
    }

    public Type Type { get; }

    public object? Get(object record) => _isTunable ? ((ITunable)_field.GetValue(record)!).BuiltIn : _field.GetValue(record);

    public void Set(object record, object? value)
    {
        if (_isTunable)
        {
            // GetValue boxes a copy of the struct. Changing the default in it and storing it whole
            // keeps an override that is in force.
            var whole = (ITunable)_field.GetValue(record)!;
            whole.BuiltIn = value;
            value = whole;
        }
        _field.SetValue(record, value);
    }
}
