/*
 * Builds each folder from data_dir, so a change there moves them all. Each path ends with a slash,
 * so a file name can be appended directly.
 */
namespace Veyra.Base.Authored;

/// <summary>Folders in which the authoring tools store their files.</summary>
public static class GlobalConfig
{
    /// <summary>
    /// Relative to the project folder. As these are constants, other assemblies keep the old text
    /// until they are compiled again.
    /// </summary>
    public const string data_dir = "Assets/PackResources/Config/MGraphData/Data/";

    public const string scene_root_dir = data_dir + "Scene/";
    public const string world_root_dir = data_dir + "World/";
    public const string unit_root_dir = data_dir + "Unit/";
    public const string skill_root_dir = data_dir + "Skill/";
    public const string component_root_dir = data_dir + "Component/";
    public const string behaviour_root_dir = data_dir + "Behaviour/";
    /// <summary>
    /// A sibling of Behaviour/, not a folder inside it; the final slash keeps a prefix test for one
    /// from matching the other.
    /// </summary>
    public const string behaviour_template_root_dir = data_dir + "BehaviourTemplate/";
    public const string mission_root_dir = data_dir + "Mission/";
    public const string vehicle_root_dir = data_dir + "Vehicle/";
    public const string sub_mission_root_dir = data_dir + "SubMission/";
    public const string level_root_dir = data_dir + "Level/";
    public const string area_root_dir = data_dir + "Area/";
    public const string item_root_dir = data_dir + "Item/";
    public const string audio_root_dir = data_dir + "Audio/";
    public const string buff_root_dir = data_dir + "Buff/";
    public const string globalConfig_root_dir = data_dir + "GlobalConfig/";
    public const string scene_info_path = data_dir + "SceneInfo/";
    public const string node_graph_trigger_path = data_dir + "NodeGraph/";
}
