namespace Veyra.Play.Start.Update;

// The property names in this file are those of the version service's JSON.

sealed record AppVersionCheck(string vcode, string m_device_id = "");

sealed record AppVersionCheckRes(string? latest_version, string? latest_version_code, bool is_force_update, bool close_hot_update);
