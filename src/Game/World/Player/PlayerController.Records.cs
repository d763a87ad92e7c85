/*
 * Copies events of a fight into the four lists of DataForUpload, where they wait for the next
 * upload. Each Collect overload asks Add for a record and fills it in from one event.
 * CollectAndUploadData converts the lists to a message and then empties them through
 * ForgetRecords.
 */
using Veyra.Mirrors;

namespace Veyra.World.Player;

/// <summary>Collects hits, crashes, falls and shots for the next upload, each in the order in which they happened.</summary>
public sealed partial class PlayerController
{
    /// <summary>
    /// The four kinds share one limit: 3 hits, 1 crash and 2 shots count as 6. A count above 0 is
    /// also enough for an upload when nothing else has changed.
    /// </summary>
    int RecordCount => DataForUpload.HitData.Count + DataForUpload.CrashData.Count + DataForUpload.FallData.Count
        + DataForUpload.ShotData.Count;

    /// <summary>True if the next upload contains a shot or a hit.</summary>
    internal bool HasFought => DataForUpload.HitData.Count + DataForUpload.ShotData.Count > 0;

    internal void Collect(in DamageInfo hit)
    {
        // A hit that finds the message full is dropped, not kept for later. The other overloads do
        // the same.
        if (Add(DataForUpload.HitData) is not { } record)
            return;
        record.SetAttackEntity(hit.AttackEntityID);
        record.SetAttackerType((ulong)hit.AttackerType);
        record.SetTargetEntity(hit.HitEntityID);
        record.HitPosition.CopyFrom(hit.HitPosition);
        record.FirePosition.CopyFrom(hit.FirePosition);
        record.SetCellIndex(hit.CellIndex);
        record.SetHitType(hit.HitType);
        record.SetWeaponId(hit.WeaponID);
        record.SetBodyPart(hit.BodyPart);
        record.SetPassedDis(hit.Distance);
        record.SetDamage(hit.Damage);
        record.SetIsExecutionHit(hit.Execution);
    }

    internal void Collect(in VehicleHashDamageInfo crash)
    {
        if (Add(DataForUpload.CrashData) is not { } record)
            return;
        record.SetSelfEntity(crash.SelfEntity);
        record.SetTargetEntity(crash.TargetEntity);
        record.HashPosition.CopyFrom(crash.HitPosition);
        record.SetSelfDamage(crash.SelfDamage);
        record.SetTargetDamage(crash.TargetDamage);
        record.SetSpeed(crash.Speed);
        record.SetStrikeMode(crash.StrikeMode);
        record.CrashDirection.CopyFrom(crash.HitDirection);
    }

    internal void Collect(in FallDamageInfo fall)
    {
        if (Add(DataForUpload.FallData) is not { } record)
            return;
        record.SetEntity(fall.EntityID);
        record.SetDamage(fall.Damage);
        record.SetSpeed(fall.Speed);
        record.HashPosition.CopyFrom(fall.Position);
        record.SetHeight(fall.Height);
    }

    internal void Collect(in ShotInfo shot)
    {
        if (Add(DataForUpload.ShotData) is not { } record)
            return;
        record.SetShooterEntity(shot.ShooterNetId);
        record.SetWeaponCellIndex(shot.WeaponCellIndex);
        record.SetBulletNum(shot.Quantity);
    }

    /// <summary>
    /// Must run after the message has been converted, or its records would be lost. Without it, the
    /// next upload would send them again, and the lists would fill up to the limit.
    /// </summary>
    void ForgetRecords()
    {
        DataForUpload.HitData.Clear();
        DataForUpload.CrashData.Clear();
        DataForUpload.FallData.Clear();
        DataForUpload.ShotData.Clear();
    }

    /// <summary>Adds a record. Returns null if the message is full, which only happens while the connection is lost.</summary>
    T? Add<T>(ListClientData<T> records) where T : class, IClientData, IReference, new() =>
        RecordCount < UploadLimits.Records ? records.Produce() : null;
}
