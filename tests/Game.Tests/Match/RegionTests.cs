/*
 * Checks how a region is chosen, saved and shown, and how the dialog keeps asking a silent server.
 * The first test works on the RegionCatalog alone, the second runs a real UDP relay behind a proxy
 * that can be cut. RegionCatalog is shared static state, which both tests change.
 */
using System.Runtime.CompilerServices;
using Microsoft.Extensions.Logging.Abstractions;
using Quorvane.Engine.Tests;
using Quorvane.RelayServer;
using Quorvane.RelayServer.Simulation;
using Quorvane.Zandrove.Matchmaking;
using Quorvane.Zandrove.Tests.Ui;
using Xunit;

namespace Quorvane.Zandrove.Tests.Match;

public class RegionTests
{
    [Fact]
    public void A_chosen_region_is_found_again_as_long_as_it_exists()
    {
        using var test = new TestWorld();
        Region region = RegionCatalog.Regions[0];
        Assert.Equal(LocalizedTerms.Regions.Europe, RegionCatalog.GetDisplayName(region));
        Assert.Equal(region.Address, region.FallbackAddress);
        Assert.Null(RegionCatalog.GetSelectedRegion());

        CoroutineAwaiter.AwaitRoutine(RegionCatalog.SaveSelectedRegion(region));
        // Saving is a routine, so the world needs a few steps before the choice can be read back.
        test.Step(3);
        Assert.Same(region, RegionCatalog.GetSelectedRegion());
        RegionCatalog.UseServer("relay.example", 5056);
        Assert.Equal("relay.example", RegionCatalog.GetSelectedRegion()!.Address);
        Assert.Null(RegionCatalog.FindByCode("nowhere"));
        // A code without a known name is shown as it is.
        Assert.Equal("moon", RegionCatalog.GetDisplayName(new Region { Code = "moon", Address = "1.2.3.4" }));
    }

    [Fact]
    public void A_region_that_does_not_answer_is_asked_again_until_it_does()
    {
        using var relay = new UdpRelay(new RelayServerOptions { Port = 0, LoopbackOnly = true }, NullLogger.Instance);
        using var line = new UdpProxy(relay.Port) { IsCut = true };
        using var ui = new UiFixture();
        // The region points at the proxy's port and not at the relay's, so cutting the proxy
        // silences the server.
        RegionCatalog.Regions = [new Region { Code = "eu", Address = "127.0.0.1", Port = line.Port }];
        RegionSelectDialog dialog = RegionSelectDialog.Build(ui.Root);
        ui.Canvas.StartRoutine(dialog.SelectRegion());
        // A second socket at the proxy proves a second attempt, while the line is still cut.
        Until(() => line.Sockets > 1);   // each time from another one
        line.IsCut = false;
        Until(() => dialog.Owner.GetAllBelow<RegionSelectRow>().Exists(static row => row.Unit.Active));

        // The answers need real time.
        void Until(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string? awaited = null) => Assert.True(
            Patience.Until(() =>
            {
                // Stepping drives the dialog's routine and the sleep gives the sockets time. If
                // the condition stays false, its source text becomes the failure message.
                ui.Step();
                Thread.Sleep(10);
                return condition();
            }),
            awaited);
    }
}
