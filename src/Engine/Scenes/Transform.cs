namespace Engine;

/// <summary>
/// Position, rotation and scale of a scene object relative to its parent. World values are calculated when they are needed.
/// </summary>
public sealed class Transform : Component
{
    readonly List<Transform> children = [];
    Vector3 localPosition;
    Quaternion localRotation = Quaternion.Identity;
    Vector3 localScale = Vector3.One;
    Matrix4x4 world = Matrix4x4.Identity;
    bool isStale;

    internal Transform(SceneObject owner) => Object = owner;

    public Transform? Parent { get; private set; }

    public IReadOnlyList<Transform> Children => children;

    /// <summary>Incremented whenever the pose in world space may have changed. Store it with cached values to detect changes.</summary>
    public uint Version { get; private set; }

    public Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            localPosition = value;
            MarkMoved();
        }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            localRotation = value;
            MarkMoved();
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            localScale = value;
            MarkMoved();
        }
    }

    /// <summary>Pitch, yaw and roll in degrees, read as values from 0 to 360.</summary>
    public Vector3 LocalAngles
    {
        get => Angles.FromRotation(localRotation);
        set => LocalRotation = Angles.ToRotation(value);
    }

    public Vector3 Position
    {
        get => Parent == null ? localPosition : World.Translation;
        set => LocalPosition = Parent == null ? value : Vector3.Transform(value, Inverse(Parent.World));
    }

    public Quaternion Rotation
    {
        get => Parent == null ? localRotation : Quaternion.Normalize(Parent.Rotation * localRotation);
        set => LocalRotation = Parent == null ? value : Quaternion.Normalize(Quaternion.Conjugate(Parent.Rotation) * value);
    }

    public Vector3 WorldAngles
    {
        get => Angles.FromRotation(Rotation);
        set => Rotation = Angles.ToRotation(value);
    }

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    /// <summary>Matrix from local to world space, for row vectors. The position is in the last row.</summary>
    public ref readonly Matrix4x4 World
    {
        get
        {
            if (isStale)
                UpdateWorld();
            return ref world;
        }
    }

    public Vector3 ToWorld(Vector3 localPoint) => Vector3.Transform(localPoint, World);

    public Vector3 ToLocal(Vector3 worldPoint) => Vector3.Transform(worldPoint, Inverse(World));

    public Vector3 DirectionToWorld(Vector3 local) => Vector3.Transform(local, Rotation);

    public Vector3 DirectionToLocal(Vector3 inWorld) => Vector3.Transform(inWorld, Quaternion.Conjugate(Rotation));

    public void SetPose(Vector3 position, Quaternion rotation)
    {
        Rotation = rotation;
        Position = position;
    }

    public void SetLocalPose(Vector3 position, Quaternion rotation)
    {
        localPosition = position;
        localRotation = rotation;
        MarkMoved();
    }

    /// <summary>Rotates the object about its own axes, in degrees.</summary>
    public void Turn(float pitch, float yaw, float roll) =>
        LocalRotation = Quaternion.Normalize(localRotation * Angles.ToRotation(new Vector3(pitch, yaw, roll)));

    public void LookAt(Vector3 worldPoint) => Rotation = Angles.Looking(worldPoint - Position, Vector3.UnitY);

    /// <summary>Moves the object to another parent, or to the root of the scene.</summary>
    public void SetParent(Transform? parent, bool keepWorldPose = true)
    {
        parent = parent.Alive();
        if (ReferenceEquals(parent, Parent) && (parent != null || Object.Scene.Roots.Contains(Object)))
            return;
        for (var at = parent; at != null; at = at.Parent)
            if (ReferenceEquals(at, this))
                throw new InvalidOperationException($"'{Object.Name}' can't become its own parent.");

        var position = Position;
        var rotation = Rotation;
        if (Parent != null)
            Parent.children.Remove(this);
        else
            Object.Scene.Remove(Object);
        Parent = parent;
        if (parent != null)
        {
            parent.children.Add(this);
            MoveToScene(parent.Object.Scene);
        }
        else
            Object.Scene.Add(Object);
        if (keepWorldPose)
            SetPose(position, rotation);
        else
            MarkMoved();
        Object.RefreshActive();
    }

    /// <summary>Returns the descendant at a path of names such as "Body/Head", or null.</summary>
    public Transform? Find(string path)
    {
        var at = this;
        foreach (var name in path.Split('/'))
        {
            at = at.children.Find(child => child.Object.Name == name);
            if (at == null)
                return null;
        }
        return at;
    }

    /// <summary>Returns the first object with this name, depth first, including this one.</summary>
    public Transform? FindDeep(string name)
    {
        if (Object.Name == name)
            return this;
        foreach (var child in children)
            if (child.FindDeep(name) is { } found)
                return found;
        return null;
    }

    internal void Detach()
    {
        Parent?.children.Remove(this);
        Parent = null;
    }

    static Matrix4x4 Inverse(in Matrix4x4 matrix) => Matrix4x4.Invert(matrix, out var inverse) ? inverse : Matrix4x4.Identity;

    void MoveToScene(Scene scene)
    {
        if (Object.Scene == scene)
            return;
        Object.Scene = scene;
        foreach (var child in children)
            child.MoveToScene(scene);
    }

    /// <summary>Marks this object and its descendants. All descendants of an object that is already marked are marked too.</summary>
    void MarkMoved()
    {
        Version++;
        if (isStale)
            return;
        isStale = true;
        for (var i = 0; i < children.Count; i++)
            children[i].MarkMoved();
    }

    void UpdateWorld()
    {
        world = Matrix4x4.CreateFromQuaternion(localRotation);
        if (localScale != Vector3.One)
        {
            world.X *= localScale.X;
            world.Y *= localScale.Y;
            world.Z *= localScale.Z;
        }
        world.Translation = localPosition;
        if (Parent != null)
            world *= Parent.World;
        isStale = false;
    }
}
