/*
 * Buys a building, shows the menu windows one after another so that their components can
 * subscribe, and quits the loop. Then it searches the delegate fields by reflection, which also
 * finds events, and fails with a list of the components that are still called.
 */
using System.Reflection;

namespace Fernhallow.Tests;

/// <summary>Objects that outlive the village must not keep references to its components.</summary>
public sealed class SubscriptionLeakTests : VillageGame
{
    [Fact]
    public void No_component_stays_subscribed_after_the_village_is_unloaded()
    {
        Buy("lumberjack.building");
        Confirm();
        foreach (var window in Menu.menuWindows.ToArray())
        {
            Menu.ShowWindow(window, hideOtherWindows: true);
            Game.Run(0.3f);
        }
        Loop.Quit();

        // Money is an object that outlives the village, so its instance fields are searched as
        // well as the static ones.
        object[] assets = [Money];
        // Open generic types are left out, because their static fields have no value to read.
        var fields = GameSetup.Layers.Append(typeof(Loop).Assembly).SelectMany(static a => a.GetTypes())
            .Where(static t => !t.ContainsGenericParameters)
            .SelectMany(
                static t => t.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            .Where(static f => typeof(Delegate).IsAssignableFrom(f.FieldType)).Select(static f => (Field: f, Holder: (object?)null))
            .Concat(assets.SelectMany(static a => a.GetType().GetFields(BindingFlags.Instance | BindingFlags.NonPublic)
                .Where(static f => typeof(Delegate).IsAssignableFrom(f.FieldType)).Select(f => (Field: f, Holder: (object?)a))));
        var dead = from field in fields
                   from listener in (field.Field.GetValue(field.Holder) as Delegate)?.GetInvocationList() ?? []
                   where listener.Target is Component
                   select $"{field.Field.DeclaringType!.Name}.{field.Field.Name} still tells {listener.Target!.GetType().Name}.{listener.Method.Name}";
        Assert.Equal([], dead);
    }
}
