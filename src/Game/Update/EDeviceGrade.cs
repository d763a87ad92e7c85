/*
 * Numbers the grades for DeviceGradingManager, which subtracts from Perfect and uses the values as
 * indices.
 */
namespace Veyra.DeviceGrading;

public enum EDeviceGrade { Lowest = -1, Low, Medium, High, Perfect }
