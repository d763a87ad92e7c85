namespace Veyra.Server.Accounts;

/// <summary>What lies on a shelf, as it is written. Format 0 is a message of an earlier server, format 1 the first version of a record.</summary>
sealed record SavedThing(byte[] Bytes, int Format);
