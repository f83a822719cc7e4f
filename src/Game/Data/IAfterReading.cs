namespace Duskroll.Data;

/// A stored object that works something out once its members are filled.
internal interface IAfterReading
{
    void AfterReading();
}
