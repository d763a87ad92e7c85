/*
 * Names three camera distances, from 0 for Near to 2.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public enum CameraDistanceMode { Near, Middle, Far }
