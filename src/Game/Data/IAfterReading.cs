namespace Duskroll.Data;

/// <summary>A stored object that works something out once its members are filled.</summary>
internal interface IAfterReading
{
    void AfterReading();
}
