/*
 * Names the axis a steering wheel turns about; unset fields mean XAxis.
 */
namespace Veyra.World.Vehicles;

public enum SteeringWheelRotateAround { XAxis, YAxis, ZAxis }
