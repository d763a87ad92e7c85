using Engine.Assets;

namespace Engine.Animation;

/// <summary>Sizes, weights and joint limits of the parts of a ragdoll.</summary>
public sealed class RagdollColliderConfig : DataAsset
{
    public enum ColliderType { Box, Sphere, Capsule, Unknown }

    public enum RagdollPart { Pelvis, Spine, LeftThigh, RightThigh, LeftCalf, RightCalf, LeftUpperArm, RightUpperArm, LeftForearm,
        RightForearm, Head }

    public Dictionary<RagdollPart, ColliderConfig> ragdollColliderConfigs = [];

    public sealed class ColliderConfig
    {
        public ColliderType colliderType;
        public Vector3 center;
        public Vector3 size;
        public float radius;
        public float height;
        public float mass = 1;
        public float drag;
        public float angularDrag = 0.05f;
        public bool hasJoint;

        /// <summary>Axis along the limb, about which the joint twists. All limits are in degrees.</summary>
        public Vector3 axis = Vector3.UnitY;
        public Vector3 swingAxis = Vector3.UnitX;
        public float lowTwistLimit;
        public float highTwistLimit;
        public float swing1Limit;
        public float swing2Limit;
    }
}
