/*
 * Selects the head or body shot in RoleCreateCameraMode.SwitchCameraLens.
 */
namespace Veyra.World.Cameras;

public enum RoleEditCameraLens { OnHead, OnBody }
