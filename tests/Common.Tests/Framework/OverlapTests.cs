using System.Reflection;
using System.Reflection.Emit;

namespace Fernhallow.Tests;

public sealed class OverlapTests
{
    private const BindingFlags Own =
        BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    private const int Drawn = 25;

    /// <summary>A part of what <c>bench meetings</c> plays, another one each day.</summary>
    [Fact]
    public void Whoever_wants_the_player_waits_for_the_others_and_comes_all_the_same()
    {
        var today = TimeProvider.System.GetUtcNow().DayOfYear;
        foreach (var (first, second, pause) in new Random(today).GetItems(AttentionSources.Pairs.ToArray(), Drawn))
        {
            var fault = OverlapTest.RunBoth(first, second, pause);
            Assert.True(fault == null, $"{first}, after {pause} s {second}: {fault}");
        }
    }

    [Fact]
    public void A_hint_is_read_before_the_question_for_a_rating()
    {
        var hint = AttentionSources.All.First(static c => c.StartedBy == typeof(PassingHint));
        var question = AttentionSources.All.First(static c => c.StartedBy == typeof(RateMeManager));
        Assert.Null(OverlapTest.RunBoth(hint, question, pause: 0));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void The_story_that_comes_with_the_last_neighbour_is_heard_to_its_last_line_whatever_is_tapped_meanwhile(int seed)
    {
        var last = AttentionSources.Newcomer with
        {
            Save = static v =>
            {
                AttentionSources.Newcomer.Save!(v);
                v.AddAllNeighbours();
            },
        };
        var fault = OverlapTest.RunWithRandomTaps(last, seed);
        Assert.True(fault == null, fault);
    }

    /// <summary>A line in <see cref="AttentionSources"/> is all that it takes.</summary>
    [Fact]
    public void Whoever_waits_for_a_calm_moment_takes_part_in_the_meetings()
    {
        var waiting = GameSetup.Layers.SelectMany(static s => s.GetTypes())
            .Where(static t => t.GetMethods(Own).Any(AsksCanInterrupt)).Select(Outer).ToHashSet();
        waiting.Remove(typeof(GameStates));
        waiting.Remove(typeof(RedDoor)); // it begins nothing by itself, and only knows the last tap of a talk from a knock
        Assert.Equal([], waiting.Except(AttentionSources.All.Select(static c => c.StartedBy)).Select(static t => t!.Name));
    }

    private static bool AsksCanInterrupt(MethodInfo method) => method.GetMethodBody()?.GetILAsByteArray() is { } body
        && MethodInstructions.Of(body).Any(s => s.Code == OpCodes.Call && s.Token != 0
            && method.Module.ResolveMethod(s.Token, method.DeclaringType!.GetGenericArguments(), method.GetGenericArguments())
                is { Name: "get_IsCalm" or nameof(GameStates.CanInterruptFor) });

    private static Type Outer(Type type)
    {
        while (type.DeclaringType != null) type = type.DeclaringType;
        return type;
    }
}
