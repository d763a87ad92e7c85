/*
 * Lets a job of any type be run by part number.
 */
namespace Engine.Entities;

interface IJobRun
{
    void Execute(int part);
}
