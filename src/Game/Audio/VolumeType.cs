/*
 * Kinds of volume, whose numbers index AudioManager's groups and so must run from 0 without gaps.
 */
namespace Veyra.Gameplay.Manager;

public enum VolumeType { Global, SoundEffect, Background, Dialog, Radio }
