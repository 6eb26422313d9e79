/*
 * Writes a single log line when Init is called.
 */
namespace Fernhallow;

public sealed class ToolDailyRewardsManager : ZeltToolManager
{
    public override void Init() => Log.Info("Init From Daily Reward Manager");
}
