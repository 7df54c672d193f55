"""An FTP or SFTP server for one test: file_server.py ftp|sftp ROOT

It listens on a free port of the loopback address, prints that port, and ends when its input is closed. It serves ROOT as
"/" to the user "ann" with the password "open sesame", with no need for an account on the machine. Reading or writing
a file whose name starts with "breaks.bin" fails after its first part. Nothing is renamed in a folder "no-renaming", and
no file is added to a folder "no-adding".

Beside ROOT, the SFTP server leaves "known_hosts" with its key, and notes in "passwords" that it was sent one. The FTP
server keeps in "peak" the most uploads that it has seen at once.
"""

import asyncio
import errno
import io
import logging
import os
import pathlib
import sys
import threading
import warnings

USER, PASSWORD = "ann", "open sesame"
ROOT = pathlib.Path(sys.argv[2])


def breaks(path):
    return os.path.basename(os.fsdecode(path)).startswith("breaks.bin")


def refuse_in(folder, path):
    if f"/{folder}/" in os.fsdecode(path):
        raise PermissionError(errno.EACCES, "not here")


def serve_ftp():
    from pyftpdlib.authorizers import DummyAuthorizer
    from pyftpdlib.filesystems import AbstractedFS
    from pyftpdlib.handlers import FTPHandler
    from pyftpdlib.servers import FTPServer

    class BreakingFile(io.FileIO):
        def read(self, size):
            if self.tell() > 0:
                raise OSError(errno.EIO, "broken")
            return super().read(size)

        def write(self, data):
            if self.tell() > 0:
                raise OSError(errno.EIO, "broken")
            return super().write(data)

    class Files(AbstractedFS):
        def open(self, name, mode):
            if not os.path.exists(name):
                refuse_in("no-adding", name)
            return BreakingFile(name, mode) if breaks(name) else super().open(name, mode)

        def rename(self, old, new):
            refuse_in("no-renaming", old)
            super().rename(old, new)

    class Handler(FTPHandler):
        abstracted_fs = Files
        authorizer = DummyAuthorizer()
        auth_failed_timeout = 0
        use_sendfile = False
        uploads = peak = 0

        def ftp_STOR(self, file):
            Handler.uploads += 1
            Handler.peak = max(Handler.peak, Handler.uploads)
            (ROOT.parent / "peak").write_text(str(Handler.peak))
            self.call_later(0.1, super().ftp_STOR, file)  # lets uploads overlap

        def on_file_received(self, file):
            Handler.uploads -= 1

    Handler.authorizer.add_user(USER, PASSWORD, str(ROOT), perm="elradfmw")
    server = FTPServer(("127.0.0.1", 0), Handler)
    print(server.address[1], flush=True)
    server.serve_forever()


async def serve_sftp():
    import asyncssh

    class Login(asyncssh.SSHServer):
        def password_auth_supported(self):
            return True

        def validate_password(self, user, password):
            (ROOT.parent / "passwords").touch()
            return (user, password) == (USER, PASSWORD)

    class Files(asyncssh.SFTPServer):
        def __init__(self, channel):
            super().__init__(channel, chroot=bytes(ROOT))

        def read(self, file, offset, size):
            if offset > 0 and breaks(file.name):
                raise asyncssh.SFTPFailure("broken")
            return super().read(file, offset, size)

        def write(self, file, offset, data):
            if offset > 0 and breaks(file.name):
                raise asyncssh.SFTPFailure("broken")
            return super().write(file, offset, data)

        def open(self, path, flags, attributes):
            if not os.path.exists(self.map_path(path)):
                refuse_in("no-adding", path)
            return super().open(path, flags, attributes)

        def rename(self, old, new):
            refuse_in("no-renaming", old)
            super().rename(old, new)

    key = asyncssh.generate_private_key("ssh-ed25519")
    server = await asyncssh.listen("127.0.0.1", 0, server_factory=Login, server_host_keys=[key], sftp_factory=Files)
    port = server.sockets[0].getsockname()[1]
    (ROOT.parent / "known_hosts").write_text(f"[127.0.0.1]:{port} {key.export_public_key().decode()}")
    print(port, flush=True)
    await asyncio.Event().wait()


def end_with_input():
    sys.stdin.read()
    os._exit(0)


warnings.simplefilter("ignore")
logging.basicConfig(level=logging.ERROR)
threading.Thread(target=end_with_input, daemon=True).start()
if sys.argv[1] == "ftp":
    serve_ftp()
else:
    asyncio.run(serve_sftp())
