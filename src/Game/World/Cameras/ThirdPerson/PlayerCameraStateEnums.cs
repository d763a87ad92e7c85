namespace Veyra.World.Cameras;

/// <summary>States of the player for which the camera has settings of its own.</summary>
public enum PlayerCameraStateEnums
{
    None, Normal, FireMode, Dead, Crouch, Aim, CrouchFire, CrouchAim, StandJumpLaunch, StandJumpLoop, MoveJumpLaunch, MoveJumpLoop,
    JumpFire, JumpAim, EnterSprint, DrivingCar, DrivingFire, Ads, HangUp, Sit,
}
