/*
 * Contract for objects of GeneralPoolManager, which sets poolID before OnSpawn and reads it after
 * OnDespawn.
 */
namespace Core;

public interface IPoolable
{
    int poolID { get; set; }

    void OnSpawn(object? param);

    void OnDespawn();
}
