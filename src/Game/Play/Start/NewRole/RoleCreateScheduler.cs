using Engine.Animation;
using Engine.Cameras;
using Engine.Drawing;

namespace Veyra.Play.Start;

/// On the set where a role is made: what its story is made of.
public sealed class RoleCreateScheduler : Component
{
    public SceneObject? landingTimeline, arriveAirportTimeline, beforeTakePhotoTimeline, takePhotoTimeline, afterTakePhotoTimeline,
        securityCheckTimeline, afterSecurityCheckTimeline;

    /// Each hangs below the place where one stands before it.
    public VirtualCamera? faceCreateVirtualCamera, clothesCreateVirtualCamera;

    /// Holds the body of the new role. Its first child stands in for one.
    public Transform? playerTrans;

    public Camera? profilePhotoCamera;
    public SceneObject? computerScreen;

    /// How he stands while he is looked at.
    public Transition? clothEditAnimatorController_male, clothEditAnimatorController_female;
}
