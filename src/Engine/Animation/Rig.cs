namespace Engine.Animation;

/// <summary>The bones of a body, which are all objects below its root, with their rest pose.</summary>
sealed class Rig
{
    readonly Dictionary<string, int> numbers = [];
    readonly Dictionary<Clip, int[]> maps = new(ReferenceEqualityComparer.Instance);
    readonly Dictionary<BodyMask, bool[]> masks = new(ReferenceEqualityComparer.Instance);

    internal Rig(Transform root)
    {
        var found = new List<Transform>();
        Collect(root);
        Bones = [.. found];
        Rest = [.. Bones.Select(static bone => bone.LocalRotation)];
        Places = [.. Bones.Select(static bone => bone.LocalPosition)];

        void Collect(Transform at)
        {
            foreach (var child in at.Children)
            {
                if (numbers.TryAdd(child.Object.Name, found.Count))
                    found.Add(child);
                Collect(child);
            }
        }
    }

    internal Transform[] Bones { get; }

    internal Quaternion[] Rest { get; }

    internal Vector3[] Places { get; }

    internal Transform? Find(string name) => numbers.TryGetValue(name, out var number) ? Bones[number] : null;

    /// <summary>Returns the index in <see cref="Bones"/> for each bone of the clip, or -1 if the body has no bone with that name.</summary>
    internal int[] MapOf(Clip clip)
    {
        if (!maps.TryGetValue(clip, out var map))
            maps[clip] = map = [.. clip.Bones.Select(bone => numbers.GetValueOrDefault(bone, -1))];
        return map;
    }

    internal bool[] MapOf(BodyMask mask)
    {
        if (masks.TryGetValue(mask, out var map))
            return map;
        masks[mask] = map = new bool[Bones.Length];
        for (var i = 0; i < Bones.Length; i++)
            for (var at = Bones[i]; at != null && !map[i]; at = at.Parent)
                map[i] = mask.Bones.Contains(at.Object.Name);
        return map;
    }
}
