using System.Numerics;
using Engine.Assets;

namespace Veyra.World.Player;

/// The parts of a body that falls by itself: how big and heavy they are, and how far they bend against what they hang on.
public sealed class RagdollColliderConfig : DataAsset
{
    public Dictionary<RagdollState.RagdollPart, ColliderConfig> ragdollColliderConfigs = [];

    public sealed class ColliderConfig
    {
        public RagdollState.ColliderType colliderType;
        public Vector3 center;
        public Vector3 size;
        public float radius;
        public float height;
        public float mass = 1;
        public float drag;
        public float angularDrag = 0.05f;
        public bool hasJoint;

        /// Along the limb; degrees for all limits.
        public Vector3 axis = Vector3.UnitY;
        public Vector3 swingAxis = Vector3.UnitX;
        public float lowTwistLimit;
        public float highTwistLimit;
        public float swing1Limit;
        public float swing2Limit;
    }
}
