namespace Veyra.Framework.Utility;

public static class NetTimeSpanRecordKey
{
    public const string PlayerDriveVehicle = "PlayerDriveVehicle";
}
