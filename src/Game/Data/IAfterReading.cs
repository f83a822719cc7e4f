namespace Duskroll.Data;

/// <summary>Called after a stored object's members have been read.</summary>
internal interface IAfterReading
{
    void AfterReading();
}
