using Engine.Animation;
using Engine.Cameras;
using Engine.Drawing;

namespace Veyra.Play.Start;

/// <summary>Lists the cut scenes, cameras and other objects on the set where a new role is created.</summary>
public sealed class RoleCreateScheduler : Component
{
    public SceneObject? landingTimeline, arriveAirportTimeline, beforeTakePhotoTimeline, takePhotoTimeline, afterTakePhotoTimeline,
        securityCheckTimeline, afterSecurityCheckTimeline;

    /// <summary>
    /// Cameras for choosing the face and the clothes. The parent of each is the place where the player's character stands.
    /// </summary>
    public VirtualCamera? faceCreateVirtualCamera, clothesCreateVirtualCamera;

    /// <summary>Parent of the new role's model. Its first child is a placeholder.</summary>
    public Transform? playerTrans;

    public Camera? profilePhotoCamera;
    public SceneObject? computerScreen;

    /// <summary>Idle animations of the characters while the player dresses them.</summary>
    public Transition? clothEditAnimatorController_male, clothEditAnimatorController_female;
}
