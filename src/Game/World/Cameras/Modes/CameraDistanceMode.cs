/*
 * Names the three camera distances, with Near as the default value.
 */
namespace Veyra.World.Cameras;

public enum CameraDistanceMode { Near, Middle, Far }
