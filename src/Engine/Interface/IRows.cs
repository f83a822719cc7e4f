namespace Duskroll.Engine.Interface;

/// <summary>Holds rows that are alike.</summary>
internal interface IRows
{
    Widget? First { get; }
}
