namespace Duskroll.Engine.Interface;

/// <summary>A container of similar rows.</summary>
internal interface IRows
{
    Widget? First { get; }
}
