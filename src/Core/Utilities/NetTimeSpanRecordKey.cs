/*
 * Holds a constant key under which NetTimeSpanRecorder can keep a measurement.
 */
namespace Core;

public static class NetTimeSpanRecordKey
{
    public const string PlayerDriveVehicle = "PlayerDriveVehicle";
}
