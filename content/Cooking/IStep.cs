namespace Content;

/// <summary>Cooks files of one kind. A step must not keep a state, because it cooks several files at once.</summary>
public interface IStep
{
    /// <summary>Endings of the file names, such as ".png". The longest matching ending wins.</summary>
    string[] Endings { get; }

    /// <summary>Version of the step. If it is raised, all of its files are cooked again.</summary>
    int Version { get; }

    void Cook(SourceFile file, IOutput output);
}
