namespace Veyra.Base.Authored;

/// Where tools put what designers write.
public static class GlobalConfig
{
    public const string data_dir = "Assets/PackResources/Config/MGraphData/Data/";

    public const string scene_root_dir = data_dir + "Scene/", world_root_dir = data_dir + "World/", unit_root_dir = data_dir + "Unit/",
        skill_root_dir = data_dir + "Skill/", component_root_dir = data_dir + "Component/", behaviour_root_dir = data_dir + "Behaviour/",
        behaviour_template_root_dir = data_dir + "BehaviourTemplate/", mission_root_dir = data_dir + "Mission/",
        vehicle_root_dir = data_dir + "Vehicle/", sub_mission_root_dir = data_dir + "SubMission/", level_root_dir = data_dir + "Level/",
        area_root_dir = data_dir + "Area/", item_root_dir = data_dir + "Item/", audio_root_dir = data_dir + "Audio/", buff_root_dir = data_dir + "Buff/",
        globalConfig_root_dir = data_dir + "GlobalConfig/", scene_info_path = data_dir + "SceneInfo/", node_graph_trigger_path = data_dir + "NodeGraph/";
}
