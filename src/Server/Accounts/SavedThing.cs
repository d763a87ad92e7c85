namespace Veyra.Server.Accounts;

/// <summary>What lies on a shelf, as it is written.</summary>
sealed record SavedThing(byte[] Bytes, int Format)
{
    /// <summary>The formats: a message of an earlier server, and the first version of a record.</summary>
    internal const int Message = 0, Record = 1;
}
