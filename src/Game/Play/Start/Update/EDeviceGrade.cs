/*
 * Numbers the grades consecutively, because GetGrade subtracts from Perfect and Grade saves the
 * number.
 */
namespace Veyra.Play.Start.Update;

public enum EDeviceGrade { Lowest = -1, Low, Medium, High, Perfect }
